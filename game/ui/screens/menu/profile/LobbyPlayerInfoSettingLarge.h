#pragma once
#include "game/ui/screens/menu/profile/PlayerInfoWindow.h"

enum class LoginKind;

/// The large player window: it adds the help pages and links, a button for each sign-in service, and deletion.
class LobbyPlayerInfoSettingLarge : public PlayerInfoWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PlayerInfoSettingLarge";

    void Initialize() override;
    void RefreshUI() override;

    Ref<Label> Version;
    Ref<Button> ForumBtn, RecordsBtn, GuideBtn, RulesBtn, GoogleBindBtn, FBBindBtn, DeleteAccount;

private:
    static const Type description;

    void bindback(bool bound) override;
    void initBindButton();
    void StartBinding(LoginKind kind);

    /// An account with neither a binding nor a password that its player knows might never be entered again.
    static bool MayLeaveAccount();
    void StartSwitchAccount();
    void StartDeleteAccount();
    void OnDeleteAccount(const WebService::CWebServiceResult& result);
    void SignInAndSwitch();
    void switchAccount();
};
