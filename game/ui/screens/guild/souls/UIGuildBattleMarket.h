#pragma once
#include "game/model/guild/GuildFavours.h"
#include "game/ui/framework/CUIWindow.h"

class EntryList;
class ItemSlot;
class SoulAskButton;

/// One member's request in the market.
class UIGuildBeggingList : public Component {
public:
    /// `onSettled` runs when it has been served, or has turned out not to be open any more.
    void SettingUI(const SoulRequest& request, const Action& onSettled);

    Ref<Button> _Main_Btn;
    Ref<ItemSlot> _main_Item;
    Ref<Label> _name_Text, _time_Text, _amount_Text;

private:
    static const Type description;
};

/// The souls that the guild's members ask for.
class UIGuildBattleMarket : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildBattleMarket";

    void Initialize() override;
    void SettingUI(const ValueList& datalist, bool beggingcost);
    void RefreshUI() override;

    Ref<EntryList> _beg_Grid;
    Ref<SoulAskButton> _ask;
    Ref<Label> _today_Count;

private:
    static const Type description;

    void ShowRequests(const ValueList& requests);
    void RemoveRequestOf(std::int64_t accountID);

    List<SoulRequest> _datalist;
};
