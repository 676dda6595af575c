#include "game/ui/screens/pvp/formation/UIFormationGift.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/rules/FormationRules.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/screens/pvp/formation/FormationLooks.h"

DESCRIBE(UIFormationGift, Tabs, Badge, Rule_Text, View, Cells, ("private"), nowType)

namespace {

List<int> PossibleBoxContents(int group) {
    List<int> itemIDs;
    for (const TableRow& treasure :
         TheTables().mTreasureListTable.GetDataList(FormationRules::TreasureOf(TheTables(), group)))
        if (const int itemID = treasure.Get("Drop_ItemID", 0); itemID > 0) itemIDs.add(itemID);
    return itemIDs;
}

std::string HowToReachGroup(int group) {
    if (group == 0) return Translations::text("UI310079");
    return FillText("UI310039", {{"%number", TheTables().GetSettingInt(FormationRules::ThresholdSetting(group))},
                                 {"%type", FormationLooks::GroupName(group)}});
}

} // namespace

void UIFormationGift::Initialize() {
    for (int group = 0; group < Tabs.size(); ++group) {
        SceneObject& tab = Tabs[group]->object();
        tab.getBelow<Label>()->setText(FormationLooks::GroupName(group));
        tab.setActive(group == 0 || group < TheTables().GetSettingInt("FormationMAX"));
        Tabs[group]->onClick += {this, [this, group] { SetUI(group); }};
    }
    SetUI(0);
}

void UIFormationGift::SetUI(int group) {
    if (std::exchange(nowType, group) == group) return;
    MarkChosenTab(Tabs, group);
    Badge->setSprite(FormationLooks::GroupBadge(group));
    Rule_Text->setText(HowToReachGroup(group));
    const List<int> itemIDs = PossibleBoxContents(group);
    Cells->Show<ItemSlot>(itemIDs.size(), [&itemIDs](ItemSlot& cell, int i) {
        cell.SetItem(make<Item>(concat(itemIDs[i]), 0), true, ItemSlotType::Info, true);
    });
    View->scrollToStart();
}
