#include "game/ui/screens/stages/map/UIBattleStarRewardDialog.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/battle/StageRequests.h"
#include "game/model/items/Item.h"
#include "game/model/player/PlayerStages.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/CUIWindow.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UIBattleStarRewardDialog, CloseButton, Button, ButtonLabel, StarAmount, ItemGrid, ItemIcons, ("private"),
         StageID, Index, CheckStar, GotStar, ItemList, LevelStarDict, onClaimed)

void UIBattleStarRewardDialog::Init(int box, int threshold, int rewardID, int stageID, const Dictionary<int, int>& dict,
                                    const Callback<void(int)>& refresh) {
    StageID = stageID;
    Index = box;
    CheckStar = threshold;
    LevelStarDict = dict;
    onClaimed = refresh;
    GotStar = 0;
    for (const auto& [levelID, stars] : dict) GotStar = std::min(GotStar + stars, threshold);
    StarAmount->setText(formatText("{0:00}/{1:00}", GotStar, CheckStar));

    ItemList = TheTables().GetRewardList(rewardID);
    for (int i = 0; i < ItemIcons.size(); ++i) {
        ItemIcons[i]->object().setActive(i < ItemList.size());
        if (i < ItemList.size()) ItemIcons[i]->SetItem(ItemList[i], true, ItemSlotType::None, true);
    }
    ItemGrid->arrange();

    CloseButton->onClick.set({this, [this] { object().setActive(false); }});
    Button->onClick.set({this, &UIBattleStarRewardDialog::Claim});
    RefreshButton();
}

void UIBattleStarRewardDialog::RefreshButton() {
    const bool isClaimed = The<PlayerStages>().IsStageStarRecord(StageID, Index), isDue = GotStar >= CheckStar;
    Button->setNormalSprite(isClaimed ? "ID_button_p03a" : isDue ? "ID_button_p01" : "ID_button_p02");
    ButtonLabel->setText(Translations::text(isClaimed ? "UI280004" : isDue ? "UI280002" : "UI280003"));
    Button->setUsable(!isClaimed);
}

void UIBattleStarRewardDialog::Claim() {
    if (GotStar < CheckStar) return object().setActive(false);
    const auto credit = [](const List<Ref<Item>>& items) { TheWindows().ShowRewardDialog("", "", items, true); };
    const Action redraw{this, [this, box = Index] {
                            RefreshButton();
                            onClaimed(box);
                        }};
    StageRequests::ClaimStarBox(StageID, Index, LevelStarDict, ItemList, credit,
                                object().getAbove<CUIWindow>()->WhileConnecting(redraw));
}
