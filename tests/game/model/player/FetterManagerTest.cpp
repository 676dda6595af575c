#include "game/model/player/growth/FetterManager.h"

#include "game/model/player/Player.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/PlayerVip.h"
#include "tests/game/model/heroes/SmallTablesTest.h"

namespace {

class Bonds : public SmallTablesTest {
protected:
    Bonds() {
        bonds.FetterRecord = FetterManager::ParseRecord(*parseJson(R"([
            {"MainHeroID": 1, "FetterHeroID": 2, "Rank": 1, "Level": 3, "Equip": 0},
            {"MainHeroID": 1, "FetterHeroID": 3, "Rank": 2, "Level": 1, "Equip": 1}])"));
    }
    AttributeMap attributes() const {
        AttributeMap given;
        bonds.getFetterAttribute(knight, given);
        return given;
    }

    Player& player = ThePlayer();
    FetterManager& bonds = *player.fetterManager;
};

TEST_F(Bonds, AllGivePowerAndTheEquippedOnesAttributes) {
    EXPECT_EQ(bonds.getFetterPower(knight), 21 + 3);
    EXPECT_EQ(bonds.getFetterPower(mage), 0);
    EXPECT_EQ(attributes(), (AttributeMap{{ItemAttribute::HP, 12}})) << "12.5 goes to the even neighbour.";

    bonds.FetterRecord.at(knight)[1]->Level = 3;
    bonds.Equip(knight, mage);
    EXPECT_EQ(attributes(), (AttributeMap{{ItemAttribute::Dex, 375}, {ItemAttribute::HP, 38}}));
}

TEST_F(Bonds, VipLevelRaisesBothAndEachBondLosesItsFraction) {
    setTable(data.mVIPTable, "VIP, Charge, FatterRate\n0, 0, 100\n1, 60, 150");
    The<PlayerVip>().vip_exp = 60;
    EXPECT_EQ(bonds.getFetterPower(knight), 31 + 4);
    EXPECT_EQ(attributes(), (AttributeMap{{ItemAttribute::HP, 19}}));
}

TEST_F(Bonds, OnlySoManyCanBeEquipped) {
    setSetting("MaxFetterEquip", "1");
    EXPECT_FALSE(bonds.checkCanEquip(knight));
    EXPECT_TRUE(bonds.checkCanEquip(mage));

    int calls = 0;
    bonds.UnEquip(knight, 3, {nullptr, [&] { ++calls; }});
    bonds.UnEquip(mage, 3, {nullptr, [&] { ++calls; }});
    EXPECT_TRUE(bonds.checkCanEquip(knight));
    EXPECT_EQ(calls, 2);
}

TEST_F(Bonds, RankTakesStarsAndMaterialsAndLevelThePlayersLevel) {
    setTable(data.mFetterRankCondition, "Hero, Partner, Rank, FetterMatID, FetterConditionParameter\n1, 2, 1, 9, 4");
    setTable(data.mFetterMat, "ID, Mat, MatCount\n9, 200001, 2");
    player.AddItem(200001, 1, false);
    EXPECT_FALSE(FetterManager::CanRankUp(knight, mage, 1, 4));
    player.AddItem(200001, 1, false);
    EXPECT_TRUE(FetterManager::CanRankUp(knight, mage, 1, 4));
    EXPECT_FALSE(FetterManager::CanRankUp(knight, mage, 1, 3));

    The<PlayerLevel>().level = 5;
    EXPECT_TRUE(FetterManager::CanLevelUp(4));
    EXPECT_FALSE(FetterManager::CanLevelUp(5));
}

TEST_F(Bonds, MalformedEntriesAreLoggedAndLeftOut) {
    const FetterMap record =
        FetterManager::ParseRecord(*parseJson(R"([7, {"MainHeroID": 1}, {"MainHeroID": 2, "FetterHeroID": 1}])"));
    EXPECT_THAT(record.keys(), ElementsAre(mage));
    EXPECT_EQ(takeErrors().size(), 2);
}

} // namespace
