#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/net/CJsonValue.h"
#include "tests/support/AccountTest.h"

namespace {

/// What the stages have given each hero of a careful player by that level.
struct Growth {
    int playerLevel, heroLevel, rank, skillLevel;
    const char* gear; ///< how the ids of its pieces go on after their types
};

constexpr Growth growths[]{
    {10, 12, 3, 6, "0010203"}, {20, 22, 5, 11, "0020203"}, {30, 32, 6, 17, "0030304"}, {40, 40, 8, 20, "0040302"}};

/// Seeks opponents in every mode, and notes how strong they are, in percent of as many own heroes.
class Rivals : public AccountTest {
protected:
    Rivals() { prepare({"populate", "guild 1002", "give 700002", "give 700003"}); }

    void grow(const Growth& growth) {
        List<std::string> orders{concat("set profile.level ", growth.playerLevel), "set today {}"};
        for (const auto [heroID, weapon] : {std::pair(10101, 111), std::pair(10201, 113), std::pair(10301, 114)}) {
            ValueList parts;
            for (const int type : {121, 131, 141, weapon, 151, 161}) parts.add(concat(type, growth.gear, "00000000"));
            const int skill = growth.skillLevel;
            for (const auto& [member, value] : ValueMap{{"level", growth.heroLevel},
                                                        {"rank", growth.rank},
                                                        {"parts", parts},
                                                        {"skillLevel", ValueList{skill, skill, skill, skill}}})
                orders.add(concat("set heroes.", heroID, ".", member, " ", toJson(value)));
        }
        prepare(orders);
        ownPower = 0;
        for (const int heroID : {10101, 10201, 10301}) ownPower += powerOf(*player.Heros->GetHero(heroID)) / teamSize;
    }

    bool isOpen(std::string_view feature) {
        return player.Level() >= data.mSystemOpenLevelTable.GetValue(feature, "Level", 0);
    }

    /// Climbs for as long as somebody above isn't stronger.
    List<int> inTheArena() {
        List<int> met;
        for (bool climbs = true; std::exchange(climbs, false);) {
            const Value offer = server.ask("arena/init");
            for (const Value& opponent : offer["data"].list()) {
                int power = 0;
                for (const Value& hero : opponent["team"].list())
                    power += valueAs<int>(hero["power"]) + valueAs<int>(hero["otherPower"]);
                met.add(inPercent(power, teamSize));
                if (climbs || met.back() > 100 || valueAs<int>(opponent["pvpRank"]) > offer["rank"].integer()) continue;
                climbs = true;
                win("arena/enterpvp", {{"pvpCount", 0}, {"oppID", opponent["opponentID"]}}, "arena/clearpvp",
                    {{"oppID", opponent["opponentID"]}, {"RevengeTime", ""}});
            }
        }
        return met;
    }

    List<int> inSieges(std::string_view request, int heroes) {
        List<int> met;
        for (int search = 0; search < searches; ++search) {
            server.order("set today {}"); // or the heroes would rest
            const Value match = server.ask(request, {{"hero1", 10101}, {"hero2", heroes > 1 ? 10201 : 0}});
            BattleInfo::Instance()->ReadOpponentTeam(CJsonValue::CreateFromObject(match.map()));
            int power = 0;
            for (const Ref<Hero>& hero : BattleInfo::Instance()->PVPOpponentTeam) power += powerOf(*hero);
            met.add(inPercent(power, heroes));
        }
        return met;
    }

    /// Whoever wins there gets stronger opponents.
    List<int> inFormations() {
        List<int> met;
        const ValueMap sets{{"F1", 1},   {"F1H", 10101}, {"F1S1", 0}, {"F1S2", 0},    {"F2", 2},   {"F2H", 10201},
                            {"F2S1", 0}, {"F2S2", 0},    {"F3", 3},   {"F3H", 10301}, {"F3S1", 0}, {"F3S2", 0}};
        do {
            const Value match = win("arena/enterformationpvp", sets, "arena/clearformationpvp", {});
            BattleInfo::Instance()->SetPvPOtherAttr(match["OthreAttr"].map());
            int power = 0;
            for (const Value& formation : match["Team"].list()) {
                const Ref<Hero> leader = make<Hero>(formation["Hero"].map());
                BattleInfo::Instance()->SetEnemyHeroOtherParameter(*leader);
                power += powerOf(*leader);
            }
            met.add(inPercent(power, teamSize));
        } while (met.back() <= 100 && met.size() < 3 * searches);
        return met;
    }

    List<int> inRealms(std::string_view request, std::string_view list) {
        List<int> met;
        for (int search = 0; search < searches; ++search) {
            const Value reply = server.ask(request, {{"refresh", 1}});
            for (const auto& [id, holding] : reply[list].map())
                if (const int power = valueAs<int>(holding["teamPower"]); power > 0)
                    met.add(inPercent(power, teamSize));
        }
        return met;
    }

private:
    static constexpr int teamSize = 3, searches = 10;

    static int powerOf(Hero& hero) {
        hero.RefreshPower();
        return hero.Power() + hero.GetOtherAddPower();
    }
    int inPercent(int power, int heroes) const { return 100 * power / (heroes * ownPower); }

    Value win(std::string_view entry, const ValueMap& entryParams, std::string_view report, ValueMap reportParams) {
        server.order("set today {}");
        server.skip(3600);
        const Value entered = server.ask(entry, entryParams);
        reportParams["win"] = 1;
        server.ask(report, reportParams);
        return entered;
    }

    int ownPower = 0;
};

TEST_F(Rivals, AtEveryLevelAndInEveryModeThereIsSomebodyToBeatAndSomebodyToLookUpTo) {
    for (const Growth& growth : growths) {
        grow(growth);
        const auto check = [&](std::string_view mode, List<int> met) {
            std::ranges::sort(met);
            std::string all;
            for (const int percent : met) all += concat(" ", percent);
            ASSERT_FALSE(met.empty()) << mode << " at level " << growth.playerLevel;
            EXPECT_TRUE(met.front() <= 105 && met.back() >= 95)
                << mode << " at level " << growth.playerLevel << ":" << all;
        };
        check("The arena", inTheArena());
        if (isOpen("AramRank")) check("A siege", inSieges("arena/enterAram", 2));
        if (isOpen("AramGuild")) check("A guild's siege", inSieges("arena/enterGuildAram", 1));
        if (isOpen("FormationPVP")) check("A battle of formations", inFormations());
        if (isOpen("RuneRival")) check("A mine", inRealms("mine/mineworlddata", "mineDict"));
        if (isOpen("NationalWars")) check("A realm war", inRealms("mine/nationalWarsData", "placeDict"));
    }
}

} // namespace
