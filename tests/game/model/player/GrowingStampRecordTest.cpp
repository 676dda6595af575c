#include "game/model/player/growth/GrowingStampRecord.h"
#include "game/model/player/PlayerLevel.h"

#include "tests/game/model/heroes/ScriptedRepliesTest.h"
#include "tests/support/Dialogs.h"

namespace {

class Stamps : public ScriptedRepliesTest {
protected:
    Stamps() {
        setTable(data.mSystemOpenLevelTable, "System, Level\nGoddess, 10");
        setTable(data.mGrowStampMain, R"(Level, effect_id_A, material_id_A, icon_id_A, effect_id_D
                                         1,     0,           5,             plain,     1
                                         2,     1,           0,             shiny,     1
                                         3,     2,           0,             bright,    2)");
        setTable(data.mGrowStampEffect, R"(ID, DragonPower, DragonSTR, DragonHP
                                           1,  10,          150,       0
                                           2,  25,          333,       1000)");
        setTable(data.mGrowStampMaterial, "ID, ItemID, Count\n5, 200001, 3");
        setSwitch(VersionControl::Goddess);
        The<PlayerLevel>().level = 10;
    }
    void load(std::string_view strength) {
        exchange("stamp/getStamp", concat(R"({"record": {"s": {"buildID": 0, )", strength, "}}}"),
                 [&] { stamps.load(done); });
    }

    GrowingStampRecord& stamps = *player.growingStampRecord;
};

TEST_F(Stamps, AllFourExistOnceTheyAreOpen) {
    The<PlayerLevel>().level = 9;
    EXPECT_THAT(stamps.record(), IsEmpty());
    EXPECT_THAT((List<int>{stamps.getLevel(0), stamps.getAllPower()}), ElementsAre(0, 0));

    The<PlayerLevel>().level = 10;
    EXPECT_THAT(stamps.record().keys(), ElementsAre(0, 1, 2, 3));
    EXPECT_EQ(stamps.getAllPower(), 10);
    EXPECT_EQ(stamps.GetMaterialList(0).front()->Amount, 3);
    EXPECT_EQ(stamps.record().at(0)->getAttrString(), "");
    EXPECT_EQ(stamps.record().at(3)->getName(), "UI240003");
    EXPECT_EQ(stamps.getIconName(4), "");

    setSwitch(VersionControl::Goddess, false);
    EXPECT_THAT(stamps.record(), IsEmpty());
    EXPECT_EQ(stamps.getLevel(3), 1);
}

TEST_F(Stamps, RunningUpgradeCountsAsTheLevelBefore) {
    EXPECT_EQ(Hero::GetStampAttr().at(ItemAttribute::Str), 150);
    load(concat(R"("level": 3, "finishTimeStamp": )", truncateToInt64(Clocks::server()) + 3600));
    Clocks::setDevice(Clocks::device() + 86400);
    EXPECT_EQ(stamps.getIconName(0), "shiny");
    EXPECT_EQ(Hero::GetStampAttr().at(ItemAttribute::Str), 150 + 150);

    server.skip(3600);
    EXPECT_EQ(stamps.getLevel(0), 3);
    EXPECT_EQ(stamps.getAllPower(), 25 + 10);
}

TEST_F(Stamps, UpgradeWaitsForTheServer) {
    load(R"("level": 2)");
    const auto upgrade = [&] { stamps.upgrade(0, done); };
    exchange("stamp/upgradeStamp", R"({"errorcode": 1, "msg": "Item Error"})", upgrade);
    EXPECT_THAT(dialogTexts(), ElementsAre("Item Error"));
    confirmDialog();
    EXPECT_EQ(stamps.getLevel(0), 2);

    EXPECT_EQ(exchange("stamp/upgradeStamp", "{}", upgrade), R"({"BuildID":0})");
    EXPECT_EQ(stamps.record().at(0)->getAttrString(),
              "[FFE300]IT_STR_Attr[FFFFFF] 3.33\n[FFE300]IT_HP_Attr[FFFFFF] 10\n");
    EXPECT_EQ(stamps.record().at(3)->getAttrString(), "[FFE300]IT_STR_Attr[FFFFFF] 1.5\n");
    EXPECT_THAT((List<int>{successes, failures}), ElementsAre(2, 1));
}

TEST_F(Stamps, AnotherPlayersCountByTheirOwnLevels) {
    const GrowingStampRecord::StampMap others{{0, make<GrowingStamp>(0, 3)}, {3, make<GrowingStamp>(3, 2)}};
    AttributeMap bonus{{ItemAttribute::Str, 1}};
    GrowingStampRecord::getOteherAttr(others, bonus);
    EXPECT_EQ(bonus.at(ItemAttribute::Str), 1 + 333 + 150);
    EXPECT_EQ(GrowingStampRecord::StampAllPower(others), 35);
}

} // namespace
