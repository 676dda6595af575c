#include "tests/game/model/heroes/SmallTablesTest.h"

SmallTablesTest::SmallTablesTest() {
    setHeroTables();
    setItemTables();
    setRelicTables();
    setSetting("MaxHeroSkillLevel", "[10,20,30]");
    setSetting("HeroSkillColor", "[1,2]");
    setSetting("StarUpCost", "[10,20,30,40]");
    setSetting("StarUpCostMoney", "[100,200]");
    data.MakeSetting();
    data.MakeHeroPower();
    setTexts({{"UI80118", "<%lb>"}});
}

Ref<Hero> SmallTablesTest::heroFrom(std::string_view members) {
    return make<Hero>(parseJson(concat("{", members, "}"))->map());
}

RelicMap SmallTablesTest::grownRelics(int count) {
    RelicMap relics;
    for (int position = 1; position <= count; ++position) {
        relics[position] = make<Relic>();
        relics[position]->Load({{"relicID", position},
                                {"itemID", relicItem},
                                {"level", 2},
                                {"star", 2},
                                {"levelBreakLv", 1},
                                {"slot3", rune}});
    }
    return relics;
}

// clang-format off
void SmallTablesTest::setHeroTables() {
    setTable(data.mHeroTable, R"(
        ID, HeroDataMainID, HeroNameID, HeroTitleID, HeroDataModelName, HeroDataMainAttr, HeroDataStar, HeroDataSkillID_1, HeroDataSkillID_3, TalentSkill1_A, TalentSkill1_B, TalentSkill3_B
        1,  1,              Knight,     Brave,       knight,            1,                1,            110,               130,               111,            112,            132
        2,  2,              Mage,       Wise,        mage,              3,                3,            210,               230,               999,            0,              0
        11, 1,              Paladin,    Holy,        paladin,           0,                0,            150,               170,               112,            0,              0
        21, 2,              Witch,      Wicked,      witch,             0,                0,            0,                 0,                 0,              0,              0)");
    setTable(data.mTalentTable, R"(
        ID,  TargetSkill, ReplaceSkillID, ReplaceBSCTakeName, ReplaceBSCTakeNameShort
        111, 1,           1110,           slash,              ""
        112, 1,           1120,           thrust,             ""
        132, 3,           1320,           storm,              gust)");
    setTable(data.mHeroAttributeTable, R"(
        ID, Rank, HeroDataDefSTR, HeroDataDefDEX, HeroDataDefINT, HeroDataDefVIT, HeroAttrAD, HeroAttrArP, HeroAttrADCriD, HeroAttrAP, HeroAttrMP, HeroAttrCri, HeroAttrAR, HeroAttrMR, HeroAttrHP, HeroAttrMana, HeroAttrHPR, HeroAttrCR, HeroAttrADLifeSteal, HeroADDPower
        1,  1,    10,             6,              4,              8,              20,         0,           0,              5,          0,          1,           2,          1,          100,        50,           2,           0,          0,                   0
        1,  2,    20,             10,             6,              12,             30,         2,           5,              5,          0,          2,           4,          3,          200,        60,           4,           1,          3,                   40
        2,  1,    4,              6,              12,             6,              5,          0,           0,              25,         3,          0,           -9,         2,          80,         90,           0,           0,          0,                   0
        11, 1,    3,              0,              0,              0,              0,          0,           0,              0,          0,          0,           0,          0,          30,         0,            0,           0,          0,                   15
        21, 1,    0,              0,              2,              0,              0,          0,           0,              0,          0,          0,           0,          0,          0,          0,            0,           0,          0,                   25)");
    setTable(data.mHeroStarGrowTable, R"(
        ID, Star, HeroDataGrowSTR, HeroDataGrowDEX, HeroDataGrowINT, HeroDataGrowVIT
        1,  1,    0.5,             0.25,            0,               1.5
        1,  2,    2.5,             1,               0.5,             2
        2,  1,    0,               0,               1,               0
        2,  3,    0.5,             0.5,             3,               1)");
    setTable(data.mHeroEquipmentTable, R"(
        ID, Rank, HeroEQItemID_1, HeroEQItemID_2, HeroEQItemID_3, HeroEQItemID_4, HeroEQItemID_5, HeroEQItemID_6, HeroEQItemCost_1, HeroEQItemCost_2, HeroCoinCost
        1,  1,    200001,         200002,         200002,         200002,         200002,         200002,         1,                2,                500
        1,  2,    200001,         200002,         200002,         200002,         200002,         200002,         3,                4,                900)");
    setTable(data.mHeroPartsTable, R"(
        ID, Head1, Head2, Body1, Body3
        1,  0,     21,    31,    33)");
    setTable(data.mHeroWingAttribute, R"(
        ID, HeroDataSTR, HeroDataVIT, HeroAttrAD, HeroAttrMana, HeroAttrADLifeSteal
        1,  2,           0,           4,          50,           0
        2,  0,           1,           0,          0,            5)");
    setTable(data.mHeroExpTable, R"(
        Level, EXP
        1,     100
        2,     200
        3,     300)");
    setTable(data.mHeroPowerTable, R"(
        Kind, HP, AD, AP, AR, MR, ArP, MP, Cri, ADCri, APCri, HPR, MPR, CR, Skill
        ATK,  0,  3,  2,  0,  0,  1,   1,  2,   1,     1,     0,   0,   0,  0
        DEF,  1,  0,  0,  2,  2,  0,   0,  0,   0,     0,     0,   0,   1,  0
        HEAL, 0,  0,  1,  0,  0,  0,   0,  0,   0,     0,     3,   1,   0,  0
        Per,  4,  2,  2,  1,  1,  1,   1,  1,   1,     1,     1,   1,   1,  5
        ALL,  0,  0,  0,  0,  0,  0,   0,  0,   0,     0,     0,   0,   0,  10)");
    setTable(data.mTeamPowerAttr, R"(
        Level, TeamDefSTR, TeamAttrAD, TeamAttrHP
        1,     0,          0,          0
        2,     10,         -3,         0
        3,     1,          2,          3)");
    setTable(data.mFetterEffect, R"(
        HeroID, PartnerID, FetterType, FetterAbility, FetterPower
        1,      2,         DEX,        1.25,          7
        1,      3,         HP,         0.125,         3)");
}

void SmallTablesTest::setItemTables() {
    setTable(data.mItemTable, R"(
        ID,     Item_Name, Item_Type, Item_Rank, Item_ItemLevel, EquipType, Item_ExtentionValue, Item_SellPrice, Item_Combinematerial1, Item_MaterialCount1, Item_Combinematerial2, Item_MaterialCount2, Item_CombinePrice, Item_RankUpItemID, Item_RankUpCoinAmount, Item_AfterRankUpItemID
        110001, Sword,     8,         3,         7,              11,        0,                   40,             200001,                2,                   200002,                3,                   50,                110001,            300,                   110002
        110002, Blade,     8,         4,         12,             11,        0,                   -1,             200002,                9,                   0,                     0,                   0,                 0,                 999,                   0
        120001, Helm,      8,         2,         5,              21,        0,                   10,             0,                     0,                   200001,                1,                   0,                 0,                 0,                     0
        140001, Boots,     8,         1,         1,              41,        0,                   10,             0,                     0,                   0,                     0,                   0,                 0,                 0,                     0
        200001, Charm,     1,         6,         1,              0,         0,                   5,              0,                     0,                   0,                     0,                   0,                 0,                 0,                     0
        200002, Badge,     1,         2,         1,              0,         0,                   5,              0,                     0,                   0,                     0,                   0,                 0,                 0,                     0
        700001, Card,      7,         1,         0,              0,         1,                   0,              600001,                10,                  0,                     0,                   0,                 0,                 0,                     0
        810001, Idol,      12,        1,         0,              1,         1,                   0,              0,                     0,                   200002,                4,                   500,               0,                 0,                     0
        830001, Rune,      13,        1,         0,              0,         0,                   0,              0,                     0,                   0,                     0,                   0,                 0,                 0,                     0)");
    setTable(data.mEquipmentTable, R"(
        ID,     Level, ItemDataGrowSTR, ItemDataGrowDEX, ItemAttrAD, ItemAttrHP
        200001, 0,     150,             0,               50,         0
        200001, 1,     250,             0,               350,        0
        200001, 2,     333,             0,               400,        100
        200002, 0,     50,              0,               50,         1099
        830001, 0,     0,               100,             200,        0)");
    setTable(data.mEquipTypeTable, R"(
        ID,     SuitGroup, Attr1, Attr2, Base1Attr1, Base2Attr1, Rank2Attr1, Base2Attr2, Base3Attr1, Rank3Attr1, Base3Attr2, Rank3Attr2
        110001, 1,         5,     1,     0,          0,          0,          0,          1000,       50,         150,        25
        120001, 1,         18,    7,     0,          4000,       200,        500,        0,          0,          0,          0
        140001, 1,         15,    0,     300,        0,          0,          0,          0,          0,          0,          0)");
    setTable(data.mEquipAttrTable, R"(
        Level, Stage
        1,     1
        10,    3
        5,     2)");
    setTable(data.mSuitGroupTable, R"(
        ID, SuitGroupName, SuitMember1, SuitMemberGold1, SuitMemberGold3, SuitEffect2, SuitEffect3, SuitPower2, SuitPower3, SuitEffectGold, SuitPowerGold
        1,  Dawn,          110001,      110001,          120001,          7002,        7003,        30,         50,         7009,           70)");
    setTable(data.mEnchance, R"(
        Level, probability, attr
        1,     10000,       5
        2,     9999,        0)");
    setTable(data.mEnchantingTable, R"(
        ID, GroupID, Level, Attr2, Attr5, Attr13
        1,  1,       2,     0,     300,   -40
        2,  1,       3,     250,   0,     0
        3,  2,       1,     0,     0,     100)");
    setTable(data.mEnchantingSkillTable, R"(
        Key,      NeedLevelLow, NeedLevelHigh, SkillID, AddPower
        10010000, 1,            5,             8001,    11
        10010000, 5,            10,            8002,    22
        10010200, 6,            10,            8003,    33
        10000000, 0,            99,            8004,    44)");
}

void SmallTablesTest::setRelicTables() {
    setTable(data.mRelic, R"(
        ID, MainAttr, RelicAttr, LvBreak, StarBreak, TransPower, ADDPower, AD
        1,  1,        1,         101,     102,       150,        100,      1000)");
    setTable(data.mRelicLvAttr, R"(
        ID, RelicLV, LvUPCost, LvUPCoinCost, BreakMat, ADDPower, HP
        1,  1,       8,        200,          0,        0,        0
        1,  2,       9,        300,          7,        40,       333
        1,  3,       10,       400,          0,        80,       666
        1,  4,       0,        0,            0,        120,      999)");
    setTable(data.mRelicStarAttr, R"(
        ID, LvUPCost, ADDPower, AD
        1,  20,       0,        0
        1,  30,       60,       100)");
    setTable(data.mRelicResonanceAttr, R"(
        ID,  ResLV, ADDPower, AD,   HP,  ADCriD, ADCBreakID
        1,   4,     400,      4000, 0,   0,      0
        1,   3,     300,      3000, 0,   0,      0
        1,   2,     200,      2000, 0,   0,      0
        2,   2,     50,       0,    500, 0,      0
        101, 1,     20,       70,   0,   999,    11)");
    setTable(data.mRelicBreakMat, R"(
        ID, Mat,    MatCount
        7,  200001, 2
        7,  200002, 5)");
    setSetting("RelicLvResonance", "1");
    setSetting("RelicStarResonance", "2");
}
// clang-format on
