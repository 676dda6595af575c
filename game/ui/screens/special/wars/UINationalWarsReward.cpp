#include "game/ui/screens/special/wars/UINationalWarsReward.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/rules/Currency.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/special/wars/WarProvince.h"

DESCRIBE(WarTributeRow, areaName, areaLabel, Gems, Goods)
DESCRIBE(UINationalWarsReward, page1, page2, pageButton1, pageButton2, Tributes, itemSlotList)

void WarTributeRow::Init(int area) {
    const auto ofArea = [area](std::string_view setting) { return TheTables().GetSettingList(setting).valueOr(area); };
    const int gems = ofArea("NationalWarsTitles");
    areaName->setText(WarProvince::NameOf(area));
    areaLabel->setText(FillText("UI440111", {{"%num", gems}}));
    Gems->SetItem(make<Item>(ItemIds::gem, gems), true, ItemSlotType::None, true);
    Goods->SetItem(make<Item>(ofArea("NationalWarsTitlesItem"), ofArea("NationalWarsTitlesItemAmount")), true);
}

void UINationalWarsReward::Initialize() {
    for (int area = 0; area < Tributes.size(); ++area) Tributes[area]->Init(area);
    for (int i = 0; i < itemSlotList.size(); ++i)
        itemSlotList[i]->SetItem(make<Item>(TheTables().GetSettingInt(concat("NationalWarsCoin", i + 1))), true,
                                 ItemSlotType::Info, true);
    pageButton1->onClick += {this, [this] { OnPageButton(1); }};
    pageButton2->onClick += {this, [this] { OnPageButton(2); }};
    OnPageButton(1);
}

void UINationalWarsReward::OnPageButton(int page) {
    page1->setActive(page == 1);
    page2->setActive(page == 2);
    MarkChosenTab({pageButton1, pageButton2}, page - 1);
}
