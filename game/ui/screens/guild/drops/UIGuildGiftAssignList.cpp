#include "game/ui/screens/guild/drops/UIGuildGiftAssignList.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/foundation/text/WithoutMarkup.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/items/Item.h"
#include "game/net/CJsonValue.h"
#include "game/session/Prompts.h"
#include "game/ui/screens/rankings/PlaceBadge.h"
#include "game/ui/screens/rankings/PlayerPlate.h"

DESCRIBE(UIGuildGiftAssignListItem, Place, Plate, _point, _main_Btn)
DESCRIBE(UIGuildGiftAssignList, _scrollview, QueueBlock, OthersBlock, ("private"), _onAssign, _onGone, m_itemID)

void UIGuildGiftAssignListItem::SettingUI(std::int64_t accountID, int rank) {
    Place->Show(rank);
    Plate->ShowMember(accountID);
}

void UIGuildGiftAssignListItem::OfferAssigning(int points, const Action& onAssign) {
    _point->setText(FillText("GuildPoints", {{"%point", points}}));
    _main_Btn->object().setActive(true);
    _main_Btn->onClick.set(onAssign);
}

void UIGuildGiftAssignList::SettingUI(const ValueList& records, const GuildDrop& drop) {
    m_itemID = drop.ItemID;
    Points points;
    for (const CJsonValue& record : CJsonValue::CreateFromObject(records).Entries())
        if (record.Get<int>("LevelID") == drop.LevelID())
            points[record.Get<std::int64_t>("AccountID")] = record.Get<int>("InstancePoint");
    List<std::int64_t> others = points.keys();
    others.removeIf(
        [&drop](std::int64_t account) { return drop.PlaceOf(account) > 0 || !TheGuild().FindMember(account); });
    sortStably(others, [&points](std::int64_t a, std::int64_t b) { return points.at(a) > points.at(b); });

    QueueBlock->setActive(!drop.queue.empty());
    const float queueHeight = drop.queue.empty() ? 0 : FillBlock(*QueueBlock, drop.queue, points);
    OthersBlock->setLocalPosition({0, -queueHeight, 0});
    FillBlock(*OthersBlock, others, points);
    _scrollview->scrollToStart();
}

float UIGuildGiftAssignList::FillBlock(SceneObject& block, const List<std::int64_t>& accounts, const Points& points) {
    constexpr float titleHeight = 44, rowHeight = 84;
    float height = titleHeight;
    for (const std::int64_t account : accounts) {
        if (!TheGuild().FindMember(account)) continue;
        const auto row = instantiate(UIGuildGiftAssignListItem::Path, Ref(&block))->get<UIGuildGiftAssignListItem>();
        row->object().setLocalPosition({0, -height - rowHeight / 2, 0});
        row->SettingUI(account, accounts.indexOf(account) + 1);
        row->OfferAssigning(points.valueOr(account), {this, [this, account] { Confirm(account); }});
        height += rowHeight;
    }
    return height;
}

void UIGuildGiftAssignList::Confirm(std::int64_t accountID) {
    const auto assign = [this, accountID] {
        GuildDrops::Assign(m_itemID, accountID, {this, &UIGuildGiftAssignList::OnGone},
                           WhileConnecting({this, &UIGuildGiftAssignList::callback}));
    };
    Ask(FillText("UI20758", {{"%item", make<Item>(m_itemID)->Name},
                             {"%player", WithoutMarkup(TheGuild().FindMemberName(accountID))}}),
        {this, assign});
}

void UIGuildGiftAssignList::callback() {
    if (_onAssign) onClose += _onAssign;
    OnClose();
}

void UIGuildGiftAssignList::OnGone() {
    if (_onGone) onClose += _onGone;
    OnClose();
}
