#include "game/data/CommonData.h"
#include "tests/support/LobbyTest.h"

namespace {

class Veteran : public LobbyTest {};

TEST_F(Veteran, FindsEveryFeatureOpenAndLosesNothingToASecondOrder) {
    server.order("give 1 900000000");
    server.order("veteran");
    const Value once = server.ledger();
    server.order("veteran");
    EXPECT_EQ(server.ledger(), once);

    reload();
    enterLobby();
    EXPECT_GT(player.Coin(), 900000000);
    for (const std::string& feature : TheTables().mSystemOpenLevelTable.GetIDList())
        EXPECT_TRUE(TheTables().IsSystemOpen(player.Level(), feature)) << feature;
}

} // namespace
