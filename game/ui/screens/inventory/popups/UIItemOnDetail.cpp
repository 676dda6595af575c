#include "game/ui/screens/inventory/popups/UIItemOnDetail.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/items/Item.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/inventory/popups/UIBlock_Hero.h"
#include "game/ui/screens/inventory/popups/UIBlock_Item.h"
#include "game/ui/screens/stages/UIBlock_Level.h"

DESCRIBE(UIItemOnDetail, Main_Item, Label_Name, Label_Suit, Label_Descript, Sprite_Suit, Sprite_Hero, Sprite_From,
         Sprite_Equip, suitItemSlotList, View, ("private"), m_Item)

namespace {

constexpr float detailLineHeight = 60, detailColumnWidth = 252, gapBetweenBlocks = 48;
constexpr int mostDropPlaces = 3;

/// Rows stand in two columns. A place takes two lines, and its picture lies further in.
struct RowShape {
    Vec2 first;
    int lines;

    int ExtraLines(int rows) const { return (rows - 1) / 2 * lines + lines - 1; }
};
constexpr RowShape slimRow{{38, -38}, 1}, placeRow{{62, -68}, 2};

template<class Row> Ref<Row> addRow(Sprite& block, const RowShape& shape, int index) {
    const Ref<SceneObject> row = instantiate(Row::Path, &block.object());
    row->setLocalPosition({shape.first.x + detailColumnWidth * (index % 2),
                           shape.first.y - detailLineHeight * (index / 2 * shape.lines), 0});
    return row->get<Row>();
}

bool isForHeroes(ItemType type) {
    using enum ItemType;
    return type != Scroll && type != Orb && type != Chip && type != Consumables;
}

} // namespace

void UIItemOnDetail::SetMainItem(const Ref<Item>& item) {
    m_Item = item;
    Main_Item->SetItem(item, false, ItemSlotType::Info);
    Label_Name->setText(item->ColorName());
    MakeBlock();
    View->scrollToStart();
}

void UIItemOnDetail::MakeBlock() {
    Vec3 corner = Sprite_Equip->object().localPosition();
    const auto stack = [&corner](Sprite& block, const RowShape& shape, int rows) {
        block.object().setActive(true);
        block.object().setLocalPosition(corner);
        block.setHeight(block.height() + detailLineHeight * shape.ExtraLines(rows));
        SetShown(block.object().find("Nothing"), rows == 0);
        corner.y -= block.height() + gapBetweenBlocks;
    };

    const bool isPiece = m_Item->Type == ItemType::NewEquip;
    if (isPiece) {
        SetSuitEquip();
        stack(*Sprite_Suit, slimRow, m_Item->SuitGroupID == 0 ? 0 : 1);
    }
    if (isForHeroes(m_Item->Type)) stack(*Sprite_Hero, slimRow, SetCanUseHero());
    stack(*Sprite_From, placeRow, SetCanDropPlace());
    if (!isPiece) stack(*Sprite_Equip, slimRow, SetCanCombineEquipmenet());
}

void UIItemOnDetail::SetSuitEquip() {
    if (!m_Item->SuitName.empty()) Label_Suit->setKey(m_Item->SuitName);
    for (int i = 0; i < m_Item->SuitGroupMember.size(); ++i) {
        if (m_Item->SuitGroupMember[i] == 0) continue;
        const Ref<Item> member = make<Item>(m_Item->SuitGroupMember[i]);
        const Ref<ItemSlot>& cell = suitItemSlotList[i];
        SetShown(cell, true);
        cell->SetItem(member, true, ItemSlotType::Info);
        cell->Gray(!The<PlayerBag>().GetItemFromBagAndHeroByTableID(member->tableID));
    }
}

int UIItemOnDetail::SetCanUseHero() {
    CommonData& tables = TheTables();
    int rows = 0;
    for (const int entry :
         tables.GetCanUseHero(m_Item->Type == ItemType::NewEquip ? m_Item->iNewEquipType : m_Item->tableID)) {
        const int heroID = entry / 100, rank = entry % 100;
        if (tables.mHeroTable.GetValue(heroID, "InHeroUI", 0) != 0)
            addRow<UIBlock_Hero>(*Sprite_Hero, slimRow, rows++)->SetHero(heroID, rank);
    }
    return rows;
}

int UIItemOnDetail::SetCanDropPlace() {
    if (m_Item->DropItemID < 1) {
        Label_Descript->setText(m_Item->Descript);
        return 0;
    }
    const List<int> places = TheTables().GetDropPlaceByItem(m_Item->DropItemID);
    const int rows = std::min(places.size(), mostDropPlaces);
    for (int i = 0; i < rows; ++i) {
        const Ref<UIBlock_Level> row = addRow<UIBlock_Level>(*Sprite_From, placeRow, i);
        row->object().name = concat("Place", i);
        row->SetLevel(m_Item->ID, places[i]);
    }
    return rows;
}

int UIItemOnDetail::SetCanCombineEquipmenet() {
    int rows = 0;
    for (const int tableID : TheTables().GetCombineEquipment(m_Item->tableID))
        addRow<UIBlock_Item>(*Sprite_Equip, slimRow, rows++)->SetItem(tableID, 0);
    return rows;
}

bool UIItemOnDetail::OnUndo() {
    BattleInfo& battle = *BattleInfo::Instance();
    battle.RaidsTargetItem = nullptr;
    battle.RaidsTargetItemAmount = 0;
    return ItemPopUp::OnUndo();
}
