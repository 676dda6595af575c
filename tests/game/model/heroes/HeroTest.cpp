#include "game/model/heroes/HeroLimitRecord.h"
#include "tests/game/model/heroes/SmallTablesTest.h"

namespace {

class Heroes : public SmallTablesTest {
protected:
    using enum ItemAttribute;

    static Ref<Hero> knightWearing(const List<std::string>& pieces) {
        const auto hero = make<Hero>(knight, 1, 1, 1);
        for (const std::string& id : pieces) hero->m_listParts[Item(id).PartType]->SetID(id);
        return hero;
    }
};

TEST_F(Heroes, DictionaryIsWrittenBackInItsOrder) {
    const std::string members =
        R"("heroID":1,"level":7,"exp":12,"rank":2,"star":2,"skillLevel":[1,2,3,4],)"
        R"("equipment":[true,false,false,false,false,true],"parts":["","0","","1100010304000000001","",""],)"
        R"("partsLevel":[0,0,0,4,0,0],"nowwing":2,"nowskin":11,"talent":[1,0,2,0])";
    const Ref<Hero> hero = heroFrom(members + R"(,"hadwings":[1,2],"skinstate":[11],"equipmentExp":[5],"other":1)");

    EXPECT_EQ(toJson(hero->ToData()), "{" + members + "}");
    EXPECT_THAT(hero->m_iWing, ElementsAre(1, 2));
    EXPECT_EQ(hero->m_listEquipment[0].m_iExp, 5);
    EXPECT_EQ(hero->m_listParts[3]->GetItem()->iLock, 1);
    EXPECT_FALSE(hero->m_listParts[1]->GetItem());
    EXPECT_EQ(hero->GetValue(Hero::HeroValue::EXP), 12);
}

TEST_F(Heroes, OddDictionariesAreReadAsFarAsTheyGo) {
    const Ref<Hero> hero = heroFrom(R"("heroID":"1","level":2.5,"skillLevel":[9,9,9,9,9,9],"talent":7,"hadwings":{},
                                       "equipment":[0,2],"parts":[null,110001],"nowskin":0)");
    EXPECT_EQ(hero->m_iLevel, 2);
    EXPECT_THAT(hero->m_iSkillLevel, ElementsAre(9, 9, 9, 9));
    EXPECT_THAT(hero->m_iTalent, ElementsAre(0, 0, 0, 0));
    EXPECT_TRUE(hero->m_listEquipment[1].m_bEquip);
    EXPECT_EQ(hero->m_listParts[1]->ID(), "110001");
    EXPECT_EQ(hero->m_iNowskin, knight);
}

TEST_F(Heroes, SkinChangesTheLookButNotTheNature) {
    const Ref<Hero> hero = heroFrom(R"("heroID":1,"nowskin":11,"rank":2)");
    EXPECT_EQ(hero->m_HeroData.m_sModelName, "paladin");
    EXPECT_EQ(hero->ColorName(), "[FFFFFF]<1>Paladin");
    EXPECT_EQ(hero->Title(false), "Holy");
    EXPECT_EQ(hero->m_Title, "Brave");
    EXPECT_EQ(hero->MainAttrIconName(), "ID_UI_p31");
    EXPECT_TRUE(hero->IsMainHero());
    EXPECT_THAT(hero->GetSkinAttr(), IsEmpty()) << "Only owning a skin gives something.";

    hero->ChangeSKin(knight);
    EXPECT_EQ(hero->Name(), "Knight");
    EXPECT_FALSE(Hero(knightSkin, 1, 1, 1).IsMainHero());
}

TEST_F(Heroes, CopySharesNothing) {
    const Ref<Hero> hero = knightWearing({sword});
    hero->m_listEquipment[0].m_bEquip = true;
    hero->m_iWing = {1};
    hero->SetOutside({.attributes = {{Str, 900}}});
    const Hero before(*hero);

    hero->m_listEquipment[0].m_bEquip = false;
    hero->m_listParts[Hero::PartType::RightHand]->DelItems();
    hero->m_iWing.clear();
    EXPECT_EQ(before.STR(), 11 + 1 + 2 + 2 + 9);
    EXPECT_EQ(hero->STR(), 11 + 9);
}

TEST_F(Heroes, PartKeepsItsItemUntilTheIdChanges) {
    Hero::Part part(sword, 4);
    const Ref<Item> item = part.GetItem();
    part.SetID(sword);
    part.SetID("");
    EXPECT_EQ(part.GetItem(), item);
    part.SetID(helm);
    EXPECT_EQ(part.GetItem()->tableID, 120001);
    part.SetID("0");
    EXPECT_THAT(part.GetAttr(), IsEmpty());
}

TEST_F(Heroes, HeroAndThePieceThatKnowsItAreFreedTogether) {
    Record::collect();
    {
        const Ref<Hero> hero = knightWearing({sword});
        hero->m_listParts[Hero::PartType::RightHand]->GetItem()->belongHero = hero;
    }
    EXPECT_EQ(Record::collect(), 1 + Hero::PartType::Count + 1);
}

TEST_F(Heroes, SlotsAcceptTheCellsUpToTheFirstMissingColumn) {
    const HeroParts parts(knight);
    EXPECT_THAT(parts.m_dictParts.at(Hero::PartType::Head), ElementsAre(21));
    EXPECT_THAT(parts.m_dictParts.at(Hero::PartType::Body), ElementsAre(31));
    EXPECT_THAT(HeroParts(mage).m_dictParts.at(Hero::PartType::Head), IsEmpty());
}

TEST_F(Heroes, OutsideAgilityRoundsToEvenWhileStrengthIsCut) {
    Hero hero(knight, 1, 1, 1);
    for (const auto& [hundredths, strength, agility] : {std::tuple{250, 2, 2}, {299, 2, 3}, {350, 3, 4}}) {
        hero.SetOutside({.attributes = {{Str, hundredths}, {Dex, hundredths}}});
        EXPECT_EQ(hero.STR() - hero.OriSTR(), strength) << hundredths;
        EXPECT_EQ(hero.AGI() - hero.OriAGI(), agility) << hundredths;
    }
}

TEST_F(Heroes, SharesForFormationsAndTheChessBoard) {
    const Ref<Hero> hero = knightWearing({sword, helm});
    hero->SetOutside({.attributes = {{Str, 150}, {HP, 750}, {AS, 900}}});
    const std::tuple<ItemAttribute, float, float> cases[] = {{Str, 14 + 2.5f, 14 + 2.5f + 1.5f},
                                                             {HP, 266 + 42, 266 + 42 + 7.5f},
                                                             {MP, 50, 50},
                                                             {AD_Crit_Damage, 505, 505},
                                                             {AS, 0, 0},
                                                             {Max, 0, 0}};
    for (const auto& [attribute, plain, inFormation] : cases) {
        EXPECT_EQ(hero->GetOneTypeHeroAttrbute(attribute, false), plain) << static_cast<int>(attribute);
        EXPECT_EQ(hero->GetOneTypeHeroAttrbute(attribute, true), inFormation) << static_cast<int>(attribute);
    }
}

TEST_F(Heroes, TalentsReplaceSkillsAndTakes) {
    const Ref<Hero> hero = heroFrom(R"("heroID":1,"talent":[1,1,2,9])");
    EXPECT_THAT(hero->GetValidTalentIDs(), ElementsAre(111, 0, 132));
    EXPECT_THAT(hero->GetSkillIDs(), ElementsAre(1110, 0, 1320, 0));
    EXPECT_THAT(hero->GetBSCTakeNames(), ElementsAre("slash", "", "storm", ""));
    EXPECT_THAT(hero->GetBSCTakeNameShorts(), ElementsAre("", "", "gust", ""));

    hero->ChangeSKin(knightSkin);
    EXPECT_THAT(hero->GetSkillIDs(), ElementsAre(1120, 0, 170, 0));

    EXPECT_THAT(heroFrom(R"("heroID":2,"talent":[1])")->GetSkillIDs(), ElementsAre(210, 0, 230, 0));
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("999")));
}

TEST_F(Heroes, SuitsGiveTheirSkillsOnce) {
    const std::pair<List<std::string>, List<int>> cases[] = {{{sword}, {}},
                                                             {{sword, boots}, {7002}},
                                                             {{sword, helm}, {7002, 7009}},
                                                             {{sword, helm, boots}, {7002, 7003, 7009}}};
    for (auto [pieces, skills] : cases) {
        const Ref<Hero> hero = knightWearing(pieces);
        skills.resize(12);
        EXPECT_EQ(hero->GetSuitIDs(), skills);
        EXPECT_EQ(hero->m_listParts[Hero::PartType::RightHand]->GetItem()->SuitMemberCount, pieces.size());
    }
    EXPECT_THAT(knightWearing({enchantedSword, helm})->GetEnchantingSkillIDs(), ElementsAre(8002));
}

TEST_F(Heroes, SkillCapFollowsTheRank) {
    EXPECT_TRUE(heroFrom(R"("heroID":1,"rank":2,"skillLevel":[20,20,21,20])")->IsSkillFull());
    EXPECT_FALSE(heroFrom(R"("heroID":1,"rank":2,"skillLevel":[20,20,20,19])")->IsSkillFull());
    for (const int rank : {0, 4}) {
        EXPECT_EQ(Hero(knight, rank, 17, 1).MaxSkillLevel(), 17);
        EXPECT_THAT(takeErrors(), ElementsAre("Version Setting MaxHeroSkillLevel Error"));
    }
    for (const auto& [level, color] : {std::pair{10, "white"}, {11, "green"}, {21, "white"}, {31, "white"}})
        EXPECT_EQ(Hero::GetSkillLevelColor(level), CommonData::GetColor(color)) << level;
}

TEST_F(Heroes, StrongerSortsFirst) {
    const Hero descending[] = {
        {knight, 1, 9, 1}, {knight, 2, 5, 1}, {knight, 1, 5, 4}, {mage, 1, 5, 3}, {knight, 1, 5, 3}};
    for (std::size_t i = 1; i < std::size(descending); ++i) {
        EXPECT_LT(descending[i - 1].CompareTo(descending[i]), 0) << i;
        EXPECT_GT(descending[i].CompareTo(descending[i - 1]), 0) << i;
    }
}

TEST_F(Heroes, BadgesAndRankTexts) {
    for (const auto& [star, sprite] : {std::pair{0, "ID_UI_p07_w"},
                                       {5, "ID_UI_p07_w"},
                                       {6, "ID_UI_p07_g"},
                                       {20, "ID_UI_p07_p"},
                                       {21, "ID_UI_p07"},
                                       {-4, "ID_UI_p07"}})
        EXPECT_EQ(Hero::GetHeroStarSpriteName(star), sprite) << star;
    for (const auto& [rank, corner] :
         {std::pair{0, "ID_UI_p90"}, {1, "ID_UI_p86"}, {10, "ID_UI_p89"}, {11, "ID_UI_p90"}})
        EXPECT_EQ(Hero::GetHeroRankTopRightName(rank), corner) << rank;
    EXPECT_THAT((List<std::string>{Hero::GetHeroRankText(1, false), Hero::GetHeroRankText(1, true),
                                   Hero::GetHeroRankText(4, false), Hero::GetHeroRankText(0, true)}),
                ElementsAre("", "+0", "+3", ""));

    const Hero hero(knight, 1, 1, 6);
    EXPECT_EQ(hero.Star(), 1);
    EXPECT_EQ(hero.ColorName(), "[00FF00]Knight");
    EXPECT_EQ(hero.ColorNamePlus(false, true), "[00FF00]<0>Knight");
}

TEST_F(Heroes, AttributeSheetAddsEverySource) {
    const Ref<Hero> hero = heroFrom(concat(R"("heroID":1,"rank":2,"star":2,"level":3,"equipment":[1,1],"hadwings":[1,2],
                                              "parts":["","","",")",
                                           sword, "\"]"));
    hero->SetOutside({.attributes = {{AD, 150}, {AS, 900}}});
    const List<std::string> lines = split(hero->AttrString(), "\n");

    ASSERT_EQ(lines.size(), 4 + 18 + 1) << "Of the optional lines, only that of life steal has a base value.";
    EXPECT_EQ(lines[0], "[FF8869]UI80041[FFFFFF]2.5");
    EXPECT_EQ(lines[1], "[FF8869]UI80042[FFFFFF]1");
    EXPECT_EQ(lines[4], concat("[FFE300]UI80037[FFFFFF]", 28 + 2 + 2 + 2)) << "2.5 of the sword rounds to 2.";
    EXPECT_EQ(lines[8], concat("[FFE300]UI80045[FFFFFF]", 53 + 1 + 14 + 4)) << "12 + 1.5 rounds to 14.";
    EXPECT_EQ(lines[11], "[FFE300]UI80048[FFFFFF]3");
}

TEST_F(Heroes, LimitsSkipWhatIsMalformed) {
    const HeroLimitRecord limits(
        "Cave", parseJson(R"({"1": {"heroID": 1, "count": "2", "timer": 0}, "x": {}, "3": 4})")->map());
    EXPECT_THAT(limits.m_dictHeroLimit.keys(), ElementsAre(1));
    EXPECT_EQ(limits.m_dictHeroLimit.at(1).m_iCount, 2);
    EXPECT_EQ(limits.m_dictHeroLimit.at(1).m_Timer, DateTime::utcNow());
    EXPECT_EQ(takeErrors().size(), 2);
}

} // namespace
