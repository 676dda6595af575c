#pragma once
#include "game/ui/framework/CUIWindow.h"

class InputDialog;

/// What the large and the compact player window share: the profile, its name and portrait, and the ways to the options
/// and to binding. Each adds its own buttons.
class PlayerInfoWindow : public CUIWindow {
public:
    /// Opens the one that the server's switch asks for.
    static Ref<PlayerInfoWindow> Open();

    void Initialize() override;
    void RefreshUI() override;
    void OnDestroy() override;
    void RefreshPlayerInfo();

    /// Set by the opener. It runs when the window is gone, unless that is for another account.
    Action RefreshPlayer;

    Ref<Picture> Icon;
    Ref<Label> PlayerName, PlayerLevel, PlayerEXP, HeroMAXLevel, AccountID, GuildName, GuildID;
    Ref<Button> ChangeIconBtn, ChangeNameBtn, OptionBtn, NumInputBtn, PostBtn, BindBtn, ServiceBtn, ChangeAccountBtn;

protected:
    /// The binding window has bound a service, or was given up.
    virtual void bindback(bool bound);
    void AskToSwitchAccount(const Action& onConfirmed);

    bool isChangeAccountBtn = false;

private:
    static const Type description;

    void ShowChangeIconWindow();
    void showOptionByNumInput();
    void RefreshBindLabel();
    void ShowBindingWindow();

    void AskForName();
    void CheckName(InputDialog& inputdialog);
    void OnInputOK(const std::string& name);
    void Rename(const std::string& name, int cost);
};
