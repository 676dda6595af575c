#include "game/ui/screens/guild/souls/UIGuildBattleMarket.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/foundation/text/WithoutMarkup.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/guild/souls/SoulAskButton.h"
#include "game/ui/screens/guild/souls/SoulGift.h"

DESCRIBE(UIGuildBeggingList, _Main_Btn, _main_Item, _name_Text, _time_Text, _amount_Text)
DESCRIBE(UIGuildBattleMarket, _beg_Grid, _ask, _today_Count, ("private"), _datalist)

void UIGuildBeggingList::SettingUI(const SoulRequest& request, const Action& onSettled) {
    const Ref<Item> soul = make<Item>(request.itemID);
    const TimeSpan age = std::max(ServerClock::ServerUtcTime() - request.time, TimeSpan());
    _main_Item->SetItem(soul, true, ItemSlotType::Info);
    _name_Text->setText(FillText("UI20827", {{"%name", WithoutMarkup(TheGuild().FindMemberName(request.account))}}) +
                        soul->Name);
    _amount_Text->setText(SoulGift::OwnedText(*soul));
    _time_Text->setText(age.hours() >= 2 ? FillText("UI20832", {{"%hour", age.hours()}})
                                         : FillText("UI20831", {{"%min", truncateToInt(age.totalMinutes())}}));
    _Main_Btn->setUsable(request.account != ThePlayer().AccountID() && SoulGift::HasGiftsLeft());
    _Main_Btn->onClick.set({this, [request, onSettled] { SoulGift::Offer(request, onSettled, onSettled); }});
}

void UIGuildBattleMarket::Initialize() {
    _ask->onAsked += {this, &UIGuildBattleMarket::ShowRequests};
    _ask->onWaitOver += {this, [this] { RemoveRequestOf(ThePlayer().AccountID()); }};
}

void UIGuildBattleMarket::SettingUI(const ValueList& datalist, bool beggingcost) {
    _ask->beggingcost = beggingcost;
    ShowRequests(datalist);
}

void UIGuildBattleMarket::ShowRequests(const ValueList& requests) {
    _datalist = SoulRequest::ReadAll(requests);
    RefreshUI();
}

void UIGuildBattleMarket::RemoveRequestOf(std::int64_t accountID) {
    _datalist.removeIf([accountID](const SoulRequest& request) { return request.account == accountID; });
    RefreshUI();
}

void UIGuildBattleMarket::RefreshUI() {
    _today_Count->setText(SoulGift::GiftsTodayText());
    _beg_Grid->Show<UIGuildBeggingList>(_datalist, [this](auto& row, const SoulRequest& request) {
        row.SettingUI(request, {this, [this, asker = request.account] { RemoveRequestOf(asker); }});
    });
}
