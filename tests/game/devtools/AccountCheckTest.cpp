/*
 * Checks that the client and the server reckon the same worth for the heroes of an account. Orders
 * written as text prepare the account, then WorthDifferences compares the server's fresh answer to
 * hero/heroalbum with what the client holds. The last test also changes the server alone, to prove
 * that the comparison notices every kind of growth it is meant to cover.
 */
#include "game/devtools/AccountCheck.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/net/CJsonValue.h"
#include "tests/support/AccountTest.h"

namespace {

class AccountsOnBothSides : public AccountTest {
protected:
    /// Aldric with all that makes a hero stronger, and an account with all that makes every hero stronger.
    static List<std::string> everyKindOfGrowth() {
        CommonData& tables = TheTables();
        List<std::string> orders{"give 13 5000", "set profile.teamPowerLevel 8"};
        const ValueMap hero{{"level", 40},
                            {"rank", 5},
                            {"star", 8},
                            {"skillLevel", ValueList{4, 5, 9, 30}},
                            {"equipment", ValueList(6, true)},
                            {"partsLevel", ValueList{0, 1, 2, 3, 4, 5}},
                            {"hadwings", ValueList{101011, 101012}},
                            {"skinstate", ValueList{10102}}};
        for (const auto& [member, value] : hero) orders.add(concat("set heroes.10101.", member, ' ', toJson(value)));
        ValueList pieces;
        // The pieces stay strings: kind 2 gives "121002040900010203", whose 18 digits are more
        // than a double can hold exactly.
        for (const int kind : {2, 3, 4, 1, 5, 6}) pieces.add(concat(1, kind, "1002040900010203"));
        orders.add("set heroes.10101.parts " + toJson(pieces));

        for (const int other : tables.mMainFetter.GetValueList<int>(10101, "FetterHero"))
            orders.add(concat("set bonds.", other, R"( {"MainHeroID":10101,"FetterHeroID":)", other,
                              R"(,"Rank":1,"Level":13,"Equip":1})"));
        for (const int id : {1, 2})
            orders.add(concat("set chess.", id, R"( {"PosID":)", id, R"(,"Level":3,"HeroID":10101})"));
        // The stages to clear come from the table itself, so a level added there is covered
        // without a change here.
        for (const int id : tables.mDragonSoulLevelTable.GetIDList())
            orders.add(concat("set stages.", tables.mDragonSoulLevelTable.GetValue(id, "LevelID", 0),
                              R"( {"Clear":1,"Rank":3})"));
        orders.append(relics());
        return orders;
    }

    static List<std::string> relics() {
        int rune = 0;
        List<std::string> orders;
        for (const int id : TheTables().mItemTable.GetIDList()) {
            const Item item(id);
            // A relic gets the last rune that came before it in the table; one that precedes every
            // rune gets 0 in slot1. The loop therefore depends on the order of the ID list.
            if (item.Type == ItemType::Rune) rune = id;
            if (item.Type != ItemType::Relic) continue;
            const ValueMap relic{{"relicID", item.iNewEquipType},
                                 {"itemID", id},
                                 {"level", 25},
                                 {"star", 12},
                                 {"levelBreak", true},
                                 {"starBreak", true},
                                 {"levelBreakLv", 2},
                                 {"starBreakLv", 1},
                                 {"slot1", rune}};
            orders.add(concat("set relics.", item.iNewEquipType, ' ', toJson(relic)));
        }
        return orders;
    }

    List<std::string> worthDifferences() {
        return AccountCheck::WorthDifferences(CJsonValue::CreateFromObject(server.ask("hero/heroalbum")));
    }
    Hero& aldric() { return *player.GetHeroByID(10101); }
};

TEST_F(AccountsOnBothSides, MakeANewPlayersHeroesAndAVeteransWorthTheSame) {
    expectInStepWithLedger();
    prepare({"veteran"});
    expectInStepWithLedger();
}

TEST_F(AccountsOnBothSides, MakeEveryKindOfGrowthWorthTheSame) {
    prepare(everyKindOfGrowth());
    expectInStepWithLedger();
    // Two sides that both leave out a kind of growth would agree as well, so these make sure that
    // the orders above really had an effect.
    EXPECT_GT(aldric().SkinPower(), 0);
    EXPECT_GT(aldric().FetterPower(), 0);
    EXPECT_GT(Hero::GetDragonSoulPower(), 0);

    // The changes pile up, since nothing is undone between rounds: the hero is still at level 7
    // when the bonds go. An order reaches only the server, so a difference must appear; reload
    // brings the client up to date and the difference must vanish. Without the first half, a check
    // blind to one of these kinds would pass unnoticed.
    for (const char* change : {"set heroes.10101.level 7", "set heroes.10101.parts [0,0,0,0,0,0]", "set bonds {}",
                               "set profile.teamPowerLevel 9", "set chess {}", "set relics {}", "set stages {}"}) {
        server.order(change);
        EXPECT_THAT(worthDifferences(), testing::Not(testing::IsEmpty())) << change;
        reload();
        EXPECT_THAT(worthDifferences(), testing::IsEmpty()) << change;
    }
}

} // namespace
