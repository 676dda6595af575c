#include "game/ui/screens/quests/activities/UIBlock_ActivityRanking.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/framework/lists/RowPool.h"

DESCRIBE(UIBlock_ActivityRanking, headIcon, nameLabel, scoreLabel, rankLabel, noRankLabel, Medals)
DESCRIBE(UIBlock_ActivityRanking2, rankLabel, downLabel, grid)

void UIBlock_ActivityRanking::Init(int heroID, const std::string& name, const std::string& score, int rank) {
    headIcon->Init(HeadIcon::IconType::Hero, heroID);
    nameLabel->setText(name);
    scoreLabel->setText(score);
    for (int i = 0; i < Medals.size(); ++i) Medals[i]->setActive(rank == i + 1);
    rankLabel->setText(rank > Medals.size() ? concat(rank) : "");
    noRankLabel->setText(rank == 0 ? Translations::text("UI530005") : "");
}

void UIBlock_ActivityRanking2::Init(List<Ref<Item>> items, int rank, bool isLast, int minimalScore) {
    rankLabel->setText(FillText(isLast ? "UI531003" : "UI531000", {{"%num", rank}}));
    downLabel->setText(FillText(isLast ? "UI531004" : "UI531002", {{"%num", minimalScore}}));
    std::ranges::sort(items, std::greater(), [](const Ref<Item>& item) { return item->ID; });
    grid->ShowItems(items);
}
