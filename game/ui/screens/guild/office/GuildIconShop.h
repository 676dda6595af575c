#pragma once
#include "game/model/guild/Guild.h"
#include "game/ui/framework/CUIWindow.h"

class EntryList;
class GuildCrest;

/// What the lists of icons and of frames share: choosing one, and the panel that buys one with the guild's stamina.
class GuildIconShop : public CUIWindow {
public:
    void Initialize() override;

    /// Gets the name of the chosen one, just before the window closes.
    Callback<void(const std::string& name)> _confirm;

    Ref<EntryList> _grid;
    Ref<SceneObject> _buy_UI;
    Ref<GuildCrest> _buy_Icon;
    Ref<Label> _buy_Main_Text;
    Ref<Button> _buy_Btn, _canel_Btn;

protected:
    /// The entries of the server's list.
    static void SetOwned(const ValueList& owned);
    static bool IsOwned(GuildIconUse entry);
    void Choose(const std::string& name);
    /// Shows the panel. After a purchase the list is filled again.
    void SetBuyUI(GuildIconUse wanted, int price, std::string_view icon, std::string_view frame);

private:
    static const Type description;

    void OnBought();
};
