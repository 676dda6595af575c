#include "game/ui/screens/relic/RelicSlot.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/model/items/Item.h"
#include "game/model/relics/Relic.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(RelicSlot, Rank, texture, Btn, ("optional"), SelectLight, ("private"), m_item)
DESCRIBE(UIRelicSlot, slot, Star, Rank, Marks, Select, noEquip)

void RelicSlot::Init(const Ref<Item>& item, bool noChangeFrame) {
    m_item = item;
    texture->setTexture(item ? LoadIcon(item->Icon) : LoadIcon("ID_UI_p84"));
    if (item && !noChangeFrame) setRank(item->iRank);
}

void RelicSlot::Init(int ItemID, bool noChangeFrame) {
    Init(ItemID != 0 ? make<Item>(ItemID) : nullptr, noChangeFrame);
    Selected(false);
}

void RelicSlot::setRank(int rank) {
    constexpr std::array frames{"ID_UI_p_s028", "ID_UI_p_s029", "ID_UI_p_s030",
                                "ID_UI_p_s031", "ID_UI_p_s032", "ID_UI_p_s032_2"};
    Rank->setSprite(frames[rank >= 1 && rank <= std::ssize(frames) ? rank - 1 : 0]);
}

void RelicSlot::setRuneKind(int kind) {
    constexpr std::pair<int, int> rankOfKind[]{{101, 6}, {201, 2}, {301, 3}, {401, 5}};
    for (const auto& [known, rank] : rankOfKind)
        if (kind == known) setRank(rank);
}

void RelicSlot::Selected(bool on) { SetShown(SelectLight, on); }

void UIRelicSlot::Init(const Relic& relic) {
    Marks->setActive(true);
    Star->setText(concat(relic.star));
    Rank->setText(concat("+", relic.level));
    slot->Init(relic.itemID);
}
