#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/buffs/Buff.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/contents/drops/TreasureObject.h"
#include "game/model/battle/BattleInfo.h"
#include "tests/support/BattleTest.h"

namespace {

/// What sets each hero apart, met in a battle of the story that the hero fights alone and by itself.
class HeroKits : public BattleTest {
protected:
    /// The talent that changes the first skill is its left or its right one.
    enum TalentChoice { left = 1, right };

    void fightAs(int heroID, TalentChoice talent = right) {
        constexpr int team = 1;
        server.order(concat("give ", 700000 + heroID / 100 - 100));
        for (const std::string& grown :
             {concat("level 14"), concat("rank 4"), concat("talent [", int{talent}, ",0,0,0]")})
            server.order(concat("set heroes.", heroID, ".", grown));
        server.order(concat("set teams.", team, " [", heroID, "]"));
        reload();
        enterLobby();
        load(100204, team);
        begin();
        playByItself();
    }

    static PCController& hero() { return *battle().MainPCCtrl(); }
    /// Meanwhile the hero is wounded, but doesn't fall.
    void awaitWounded(std::string_view what, const std::function<bool()>& condition) {
        constexpr int woundedPercent = 45;
        await(
            what,
            [&] {
                hero().SetHP(hero().CharAttr()->MaxHP() * woundedPercent / 100);
                return condition();
            },
            90);
    }
    void awaitBuff(int effectID, const ActorList& carriers) {
        awaitWounded(concat("The buff ", effectID), [&] {
            return std::ranges::any_of(carriers, [effectID](const Ref<IController>& actor) {
                const Ref<Influence> influence = actor->Influence();
                return influence && influence->CheckBuff(effectID);
            });
        });
        runFor(0.3f);
        screenshot(concat("Kit", effectID));
    }
};

struct Marks {
    int heroID;
    bool isTalentLeft;
    /// The buffs that the passive gives to the hero, and those that passive and talent leave on foes.
    List<int> own, onFoes;
};

class HeroKitMarks : public HeroKits, public testing::WithParamInterface<Marks> {};

TEST_P(HeroKitMarks, ComeUpInAFight) {
    const Marks& marks = GetParam();
    fightAs(marks.heroID, marks.isTalentLeft ? left : right);
    for (const int effectID : marks.own) awaitBuff(effectID, battle().iCtrlManager->PlayerTeam());
    for (const int effectID : marks.onFoes) awaitBuff(effectID, battle().iCtrlManager->Monster());
}

INSTANTIATE_TEST_SUITE_P(
    Heroes, HeroKitMarks,
    testing::Values(Marks{10301, true, {10301404}, {10301102, 10301105}}, Marks{10401, false, {10401403}, {10401103}},
                    Marks{10601, true, {10601402}, {10601102}}, Marks{10701, false, {10701401, 10701402}, {}},
                    Marks{10801, true, {}, {10801492, 10801103}}, Marks{10901, false, {10901401}, {}},
                    Marks{11001, false, {11001401, 11001402}, {11001103}}, Marks{11101, false, {}, {11101104}}),
    [](const auto& marks) { return concat(marks.param.heroID); });

TEST_F(HeroKits, LyraSpendsHerArrowsAndFindsThemAgain) {
    fightAs(10201);
    const auto arrows = [] { return hero().CharAttr()->Arrow(); };
    EXPECT_EQ(arrows(), 5);
    awaitWounded("A shot", [&] { return arrows() < 5; });
    awaitWounded("An arrow found again", [&, least = arrows()]() mutable {
        least = std::min(least, arrows());
        return arrows() > least;
    });
}

TEST_F(HeroKits, KestrelStandsBehindWhoStruckAtHer) {
    fightAs(10501);
    awaitWounded("A step through the shadows", [&, last = hero().Position()]() mutable {
        constexpr float fartherThanAnyStride = 1;
        return distance(std::exchange(last, hero().Position()), hero().Position()) > fartherThanAnyStride;
    });
}

TEST_F(HeroKits, ElowensKillsLeaveSeeds) {
    fightAs(11201, left);
    awaitWounded("A seed", [] {
        return std::ranges::any_of(battle().iCtrlManager->Treasure(), [](const Ref<IController>& drop) {
            return drop.as<TreasureObject>()->itemID == "10902";
        });
    });
}

TEST_F(HeroKits, AldricWithstandsAndCassianRisesFromTheFirstLethalBlow) {
    // The fixture's own blow kills outright from the full health on.
    const auto strikeDown = [] {
        hero().SetHP(1);
        strike(hero(), 2);
    };
    for (const int heroID : {10101, 11101}) {
        fightAs(heroID);
        runFor(1);
        strikeDown();
        EXPECT_FALSE(hero().IsDead()) << heroID;
        runFor(0.3f);
        screenshot(concat("Kit", heroID));
        await("Its health", [] { return hero().CharAttr()->HP() > 0; }, 3);
        runFor(3.5f);
        strikeDown();
        EXPECT_TRUE(hero().IsDead()) << heroID;
        BattleInfo::Instance()->ToOtherScene(Main::LobbyScene);
        awaitScene(Main::LobbyScene);
    }
}

TEST_F(HeroKits, TheDuskreaversSuitFeedsItsWearer) {
    server.order(R"(set heroes.10101.parts ["121005040000000000", "131005040000000000", "141005040000000000",)"
                 R"( "111005040000000000", "151005040000000000", "161005040000000000"])");
    fightAs(10101);
    const CharacterAttribute& numbers = *hero().CharAttr();
    EXPECT_FLOAT_EQ(numbers.AttackSpeed(), 1.08f);
    EXPECT_GT(numbers.CRIADDamage(), 0);
    const auto rises = [this](std::string_view gauge, const std::function<int()>& value) {
        await(
            concat("More ", gauge), [&, last = value()]() mutable { return std::exchange(last, value()) < last; }, 60);
    };
    hero().SetHP(numbers.MaxHP() / 2);
    rises("health", [&] { return numbers.HP(); });
    rises("mana", [&] { return numbers.MP(); });
}

} // namespace
