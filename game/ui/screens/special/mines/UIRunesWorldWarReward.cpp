#include "game/ui/screens/special/mines/UIRunesWorldWarReward.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/items/SentItems.h"
#include "game/model/player/Player.h"
#include "game/model/special/MineManager.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/screens/special/mines/MineViews.h"
#include "game/ui/screens/special/mines/WorldMineSlot.h"

DESCRIBE(MineYieldPanel, nameLabel, mineStateLabel, coinLabel, backGroundSprite, itemGrid)
DESCRIBE(UIRunesWorldWarReward, rewardSlot, Empty)

namespace {

MineYield YieldSoFar(const Mine& mine, std::string name) {
    const char* stateKey = !mine.m_bUsing ? "MineIsIdle" : mine.MineTimeCountDown() > 0 ? "UI320013" : "UI320012";
    return {std::move(name), stateKey, mine.MinedCoins(), mine.MinedItems()};
}

} // namespace

float MineYieldPanel::Show(const MineYield& yield) {
    constexpr int cellsInARow = 5, heightOfOneRow = 168, heightOfEachMore = 124;
    Dictionary<std::string, Ref<Item>> sums;
    SentItems::AddUp(sums, yield.finds);
    nameLabel->setText(yield.name);
    mineStateLabel->setKey(yield.stateKey);
    coinLabel->setText(concat(yield.coins));
    itemGrid->ShowItems(sums.values());
    const float height = heightOfOneRow + heightOfEachMore * (std::max(sums.size() - 1, 0) / cellsInARow);
    backGroundSprite->setHeight(height);
    return height;
}

void UIRunesWorldWarReward::initSingle() {
    ShowYields({YieldSoFar(*ThePlayer().mineManager->m_MinePerson, Translations::text("MineOwn"))});
}

void UIRunesWorldWarReward::initWorld() {
    using enum WorldMineSlot::MineState;
    const MineManager& mines = *ThePlayer().mineManager;
    List<MineYield> yields;
    for (const auto& [index, mine] : mines.m_MineWorld) {
        const WorldMineSlot::MineState state = WorldMineSlot::StateOf(index);
        const std::string name = MineViews::NameOf(*mine);
        if (state == eRobed)
            yields.add(
                {name, "MineWasRobbed", mines.m_RobCoin.valueOr(index - 1), mines.m_RobItems.valueOr(index - 1)});
        else if (state == eMy || state == eEnd) Mine::SortByLevel(yields.add(YieldSoFar(*mine, name)).finds);
    }
    ShowYields(yields);
}

void UIRunesWorldWarReward::ShowYields(const List<MineYield>& yields) {
    constexpr float gap = 7;
    float top = 0;
    rewardSlot->Show<MineYieldPanel>(yields.size(), [&](MineYieldPanel& panel, int i) {
        panel.object().setLocalPosition({0, top, 0});
        top -= panel.Show(yields[i]) + gap;
    });
    Empty->setActive(yields.empty());
}
