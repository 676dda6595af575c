/*
 * Pins a hero's attributes and power to a table of expected figures and checks which bonuses from
 * outside the hero reach them. GetOtherAddAttrbute collects those bonuses, either from the
 * player's own state or from arguments given for an opponent; Power and GetOtherAddPower report
 * the two separate power figures. The player's state is shared, so tests set team level, bonds and
 * relics before reading a hero. The last test empties the tables one by one and expects smaller
 * figures instead of failures.
 */
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerStages.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/model/special/ChessBoardManager.h"
#include "tests/game/model/heroes/SmallTablesTest.h"

namespace {

class HeroSheet : public SmallTablesTest {
protected:
    using enum ItemAttribute;

    /// One hero of HeroSheet.md.
    struct Row {
        std::string hero;
        List<int> attributes; ///< S, A, I, V, HP, AD, AP, AR, MR, ArP, MP, Cri, CR
        // The hero's own power. Bonds count here, as 194 against the bare 171 shows.
        int power;
        // What team level and relics add, reported by GetOtherAddPower and not included in power.
        int outsidePower = 0;
        int teamLevel = 1;
        bool hasBonds = false;
        int relics = 0;
    };

    // Most inputs change one at a time, so a wrong figure points to its source. Helm and boots
    // beside the sword, for example, raise power from 195 to 366 but leave all thirteen attributes
    // as they are.
    static List<Row> sheet() {
        const auto parts = [](const char* head, const char* shoes, const char* hand) {
            return concat(R"("parts":)", toJson(ValueList{head, "", shoes, hand}));
        };
        const std::string bare = R"("heroID":1)", third = bare + R"(,"rank":2,"star":2,"level":3)";
        const std::string grown = concat(third, R"(,"skillLevel":[10,10,10,10],"equipment":[1,1,1,1,1,1],)",
                                         R"("hadwings":[1,2],"skinstate":[11],)", parts(helm, boots, enchantedSword));
        // clang-format off
        return {
            {bare,                                               {11,  6,  4, 10, 254, 28,  8, 10,  3,  8,  3,  3,  3}, 171},
            {bare + R"(,"level":10,"skillLevel":[4,5,9,10])",    {15,  9,  4, 23, 383, 31,  9, 19,  3, 12,  3,  4,  6}, 276},
            {third,                                              {28, 13,  8, 18, 519, 49, 12, 21,  7, 23,  5,  6,  7}, 382},
            {R"("heroID":2)",                                    { 5,  7, 15,  7, 222,  9, 35,  0,  8,  5,  9,  4,  2}, 161},
            {bare + R"(,"equipment":[1,1,1])",                   {13,  6,  4, 10, 262, 29,  8, 11,  3, 10,  3,  3,  3}, 184},
            {bare + R"(,"hadwings":[1,2],"skinstate":[11,21])",  {16,  6,  6, 11, 288, 31, 10, 12,  4, 12,  3,  3,  3}, 224},
            {bare + "," + parts("", "", sword),                  {13,  6,  4, 10, 262, 29,  8, 11,  3, 10,  3,  3,  3}, 195},
            {bare + "," + parts("", "", enchantedSword),         {13,  8,  4, 10, 268, 29,  9, 11,  3, 10,  3,  4,  3}, 228},
            {bare + "," + parts(helm, boots, sword),             {13,  6,  4, 10, 262, 29,  8, 11,  3, 10,  3,  3,  3}, 366},
            {bare,                                               {21,  8,  4, 10, 300, 34,  9, 12,  3, 15,  3,  4,  4}, 194,   28, 2, true},
            {R"("heroID":2)",                                    { 5,  9, 15,  7, 228,  9, 36,  0,  8,  5,  9,  4,  2}, 161,  334, 1, false, 1},
            {grown,                                              {49, 41,  8, 19, 695, 66, 15, 28, 11, 43, 12, 13, 10}, 790, 2950, 2, true, 8}};
        // clang-format on
    }

    static FetterMap bondsIf(bool hasBonds) {
        if (!hasBonds) return {};
        return {{knight, {make<Fetter>(mage, 1, 2, true), make<Fetter>(3, 1, 3, false)}}};
    }

    // The order has to match Row::attributes, since the lists are compared place by place.
    static List<int> attributesOf(const Hero& h) {
        return {h.STR(), h.AGI(), h.INT(), h.VIT(), h.HP(),  h.AD(), h.AP(),
                h.AR(),  h.MR(),  h.ARP(), h.MRP(), h.CRI(), h.CR()};
    }

    Player& player = ThePlayer();
};

TEST_F(HeroSheet, HoldsForThePlayersHeroes) {
    for (const Row& row : sheet()) {
        SCOPED_TRACE(row.hero);
        // Team level, bonds and relics are assigned anew for each row, so nothing remains of the
        // row before.
        The<PlayerHeroes>().teamPowerLevel = row.teamLevel;
        player.fetterManager->FetterRecord = bondsIf(row.hasBonds);
        player.relicRecord->record = grownRelics(row.relics);
        const Ref<Hero> hero = heroFrom(row.hero);
        hero->GetOtherAddAttrbute(false);
        hero->RefreshPower();

        EXPECT_EQ(attributesOf(*hero), row.attributes);
        EXPECT_EQ(hero->Power(), row.power);
        EXPECT_EQ(hero->GetOtherAddPower(), row.outsidePower);
    }
}

TEST_F(HeroSheet, HoldsForAnOpponentWhateverThePlayerHas) {
    // Level 3 and three relics occur in none of the rows, so any use of the player's own state
    // would show in the figures.
    The<PlayerHeroes>().teamPowerLevel = 3;
    player.relicRecord->record = grownRelics(3);
    for (const Row& row : sheet()) {
        SCOPED_TRACE(row.hero);
        const Ref<Hero> hero = heroFrom(row.hero);
        hero->GetOtherAddAttrbute(row.teamLevel, {}, grownRelics(row.relics), bondsIf(row.hasBonds), false);

        EXPECT_EQ(attributesOf(*hero), row.attributes);
        // The 500 is added unchanged: the row with team level 2 and no relics gives 528.
        EXPECT_EQ(hero->GetOtherAddPower(row.teamLevel, 500, grownRelics(row.relics)), 500 + row.outsidePower);
    }
    // An opponent's eight relics must leave the player's own resonance alone.
    EXPECT_EQ(player.relicRecord->LevelResonanc, 0);
}

TEST_F(HeroSheet, OnlyItsOwnersAccountStrengthensAHero) {
    const auto own = make<Hero>(knight, 1, 1, 1), strangers = make<Hero>(knight, 1, 1, 1);
    player.Heros->AddHero(own);
    const auto figures = [](Hero& hero) {
        return List<int>{hero.SheetPoints()[HP], hero.STR(), hero.Power(), hero.GetOtherAddPower()};
    };
    strangers->RefreshPower();
    const List<int> bare = figures(*strangers);
    EXPECT_EQ(figures(*own), bare);

    The<PlayerHeroes>().teamPowerLevel = 2;
    player.fetterManager->FetterRecord = bondsIf(true);
    player.relicRecord->record = grownRelics(1);
    // The player owns a knight too, so the bonus goes by the hero object and not by its ID.
    EXPECT_EQ(figures(*strangers), bare);
    // No refresh is called for own: reading its figures is enough to pick up the changed account.
    const List<int> grown = figures(*own);
    for (int i = 0; i < bare.size(); ++i) EXPECT_GT(grown[i], bare[i]) << "without anybody asking for it";

    // The copy isn't in the album, so later changes to the account pass it by.
    Hero before(*own);
    before.RefreshPower();
    The<PlayerHeroes>().teamPowerLevel = 3;
    player.relicRecord->record.clear();
    EXPECT_EQ(figures(before), grown) << "a snapshot stays";
    EXPECT_NE(figures(*own), grown);
}

TEST_F(HeroSheet, BattleGetsEverySourceInHundredths) {
    // Counted for the formation only: AD rises by 7, and MR is 9 instead of 0.
    player.FormationPVPInfor->adddict = {{AD, 7}, {MR, 9}};
    Hero hero(knight, 1, 1, 1);
    const auto given = [&](bool formation) {
        hero.GetOtherAddAttrbute(3, {{"AD", 40}, {"Luck", 5}}, grownRelics(8), bondsIf(true), formation);
        const AttributeMap all = hero.m_HeroOtherAddAttribute();
        return List<int>{all.at(Str), all.at(Dex), all.at(AD), all.at(HP), all.at(MR), all.at(None)};
    };
    // Team level 3 gives HP 3 and AD 2, times 100, while the caller's 40 is taken as it is. Attack
    // comes to 200 + 40 + 31760 + 2000 = 34000.
    const int attack = 200 + 40 + 8 * 3970 + 2000, health = 300 + 8 * 999 + 500;
    // Luck is no known attribute, so its 5 lands under None.
    EXPECT_THAT(given(true), ElementsAre(100, 2650, attack + 7, health, 9, 5));
    EXPECT_THAT(given(false), ElementsAre(100, 2650, attack, health, 0, 5));
    EXPECT_EQ(Hero::GetTeamPowerAttr(3), (AttributeMap{{Str, 1}, {HP, 3}, {AD, 2}}));
}

TEST_F(HeroSheet, HeroOnTheChessBoardDoesNotFeedOnItself) {
    setSwitch(VersionControl::ChessBoard);
    setTable(data.mChessBoardTable, "ID, Attribute, OriginPer, GrowingPer\n1, STR, 5000, 0\n2, AD, 1000, 0");
    const auto hero = make<Hero>(knight, 1, 1, 1), partner = make<Hero>(mage, 1, 1, 3);
    player.Heros->m_Album = {{knight, hero}, {mage, partner}};
    player.ChessBoardList->ChessBoardData = {{1, make<ChessBoard>(1, 1, knight)}, {2, make<ChessBoard>(2, 1, mage)}};

    // Half of the knight's 11 Str is 5.5, or 550, and a tenth of the mage's 9 AD is 0.9, or 90.
    // Were the bonus part of its own base, the second build would start from 16.5 and give 825.
    for (int build = 0; build < 3; ++build) {
        hero->GetOtherAddAttrbute(false);
        EXPECT_EQ(hero->m_HeroOtherAddAttribute(), (AttributeMap{{Str, 550}, {AD, 90}}));
    }
    EXPECT_EQ(hero->GetOtherAddPower(), player.ChessBoardList->getChessBoardPower(true, Str, EMainAttr::Str));
    EXPECT_GT(hero->m_OtherAddPower, 0);
}

TEST_F(HeroSheet, DragonSoulCountsPerfectStagesForPowerOnly) {
    setTable(data.mDragonSoulLevelTable, R"(ID, LevelID, AttrID, AttrValue, Version
                                            1,  101,     1,      1099,      0
                                            2,  102,     1,      5000,      0
                                            3,  101,     5,      5000,      12345)");
    // Stage 102 has only rank 2 and adds nothing; neither does the third row, whose version is
    // 12345.
    The<PlayerStages>().stagerecord = {{101, {{"Rank", 3}}}, {102, {{"Rank", 2}}}};
    Hero hero(knight, 1, 1, 1);
    EXPECT_EQ(hero.GetOtherAddPower(), 0);

    setSwitch(VersionControl::DragonSoul);
    hero.GetOtherAddAttrbute(false);
    // The 1099 hundredths count as 10 whole Str, worth 28; STR() stays at 11 because the soul
    // feeds power but not the attributes.
    EXPECT_EQ(hero.GetOtherAddPower(), 28);
    EXPECT_EQ(hero.STR(), 11);
    // The same 28 results with AP at -50, so a negative attribute takes nothing off.
    EXPECT_EQ(Hero::GetPowerByDict(Hero::GetFixedAttrForPower({{Str, 10}, {AP, -50}})), 28);
}

TEST_F(HeroSheet, PowerWaitsForItsRefreshButForSkillsAndBonds) {
    Hero hero(knight, 1, 3, 2);
    hero.GetOtherAddAttrbute(false);
    EXPECT_EQ(hero.m_iItemPower, Hero::NOT_COMPUTED);
    hero.RefreshPower();
    const int before = hero.Power();

    hero.RankUp();
    hero.m_iSkillLevel[0] = 5;
    player.fetterManager->FetterRecord = bondsIf(true);
    // The skill adds 10 and the bonds 23 at once, but the new rank shows only after the refresh,
    // when the base matches the sheet's 382 for rank 2, star 2 and level 3.
    EXPECT_EQ(hero.Power(), before + 10 + 23);
    hero.RefreshPower();
    EXPECT_EQ(hero.Power(), 382 + 10 + 23);
    EXPECT_EQ(hero.GetPowerAddTempSkill(9), hero.Power() + 10);

    hero.m_iSkinState = {knightSkin};
    hero.RefreshPower();
    EXPECT_EQ(hero.SkinPower(), 0) << "Skins wait for the album.";
    // LoadHeroAlbum sets this flag when a reply is accepted; here it is set by hand.
    The<PlayerHeroes>().checkherolist = true;
    hero.RefreshPower();
    EXPECT_EQ(hero.SkinPower(), 15);
}

TEST_F(HeroSheet, EmptyTablesAndSettingsGiveNothingRatherThanAFailure) {
    // The row with the most sources of power, so that emptied tables have something to take away.
    const Row grown = sheet().back();
    player.relicRecord->record = grownRelics(8);
    player.fetterManager->FetterRecord = bondsIf(true);
    for (const char* label : {"StarUpCost", "StarUpCostMoney", "HeroSkillColor", "RelicLvResonance"})
        setSetting(label, "");
    data.MakeSetting();
    data.PerHeroSkillPower = 0;

    // The tables go one after another, so that each meets heroes of which the rest is still known.
    for (GUtTable* table : std::initializer_list<GUtTable*>{
             &data.mHeroStarGrowTable, &data.mEquipTypeTable, &data.mEnchantingTable, &data.mRelicLvAttr, &data.mRelic,
             &data.mFetterEffect, &data.mVIPTable, &data.mEquipmentTable, &data.mItemTable, &data.mHeroAttributeTable,
             &data.mHeroEquipmentTable, &data.mHeroWingAttribute, &data.mHeroPowerTable, &data.mHeroTable}) {
        // Only a header line remains, and tables emptied in earlier rounds stay empty.
        setTable(*table, "ID, Second, Unused");
        const Ref<Hero> hero = heroFrom(grown.hero);
        hero->GetOtherAddAttrbute(true);
        hero->RefreshPower();
        EXPECT_LT(hero->Power(), grown.power);
        EXPECT_GE(hero->GetOtherAddPower(), 0);
        EXPECT_THAT(hero->AttrString(), HasSubstr("UI80061"));
        EXPECT_EQ(hero->StarUpCost() + hero->StarUpCostMoney() + hero->GetSummonCost(), 0);
        EXPECT_EQ(hero->GetSuitIDs().size(), 12);
    }
    // Just the hero table, last in the list, makes building a hero report an error; the thirteen
    // before it are passed over silently.
    EXPECT_THAT(takeErrors(), ElementsAre("Hero_Init_Error_HeroID_Error : 1"));
}

} // namespace
