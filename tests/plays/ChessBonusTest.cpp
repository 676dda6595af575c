#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/special/ChessBoardManager.h"
#include "game/session/Main.h"
#include "tests/support/BattleTest.h"

namespace {

using ChessBonus = BattleTest;

TEST_F(ChessBonus, ReachesTheHeroesInBattle) {
    const auto healthInBattle = [this] {
        enter();
        const int health = battle().MainPC()->CharAttr()->MaxHP();
        BattleInfo::Instance()->ToOtherScene(Main::LobbyScene);
        awaitScene(Main::LobbyScene);
        return health;
    };
    const int without = healthInBattle();
    TheChessBoard().SendHero(1, 10401, {});
    settle();
    AttributeMap bonus;
    ChessBoardManager::getChessBoardAttr(TheChessBoard().ChessBoardData, bonus);
    EXPECT_GT(bonus[ItemAttribute::HP], 5000);
    EXPECT_NEAR(healthInBattle() - without, bonus[ItemAttribute::HP] / 100, 1);
}

} // namespace
