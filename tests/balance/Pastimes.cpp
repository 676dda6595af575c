/*
 * Holds the list of modes besides the story's stages and plays a single go at any of them by
 * requests to the server. A mode is either a stage type, whose last open level is won, or a method
 * of its own that enters and then reports a win. The two requests are chained, so a refused entry
 * is never followed by a result. False means that no go was possible, and then the clock stands
 * still. What a go needs, such as heroes, opponents or floors, is asked of the server each time.
 */
#include "tests/balance/Pastimes.h"

#include "game/data/CommonData.h"
#include "game/rules/FormationRules.h"
#include "game/rules/NationalWarsRules.h"

// Each row has the name, the feature that opens the mode, the seconds of a go, the goes a day and
// the stage type: elite stages take 100 seconds, six times a day, at type 11. A row with type 0
// must name a method, as play() calls it. The order matters to a caller with limited time, who
// gives it to the earlier rows first.
const List<Pastimes::Pastime> Pastimes::all{
    {"Elite stages", "Elite", 100, 6, 11},
    {"Caves", "Cave", 90, 6, 20},
    {"Festival", "", 90, 3, 90},
    {"Siege stories", "ARAM", 260, 1, 60},
    {"Guild raids", "Guild", 110, 4, 50},
    {"Expedition", "Expedition", 100, 6, 0, &Pastimes::setOut},
    {"Ranked sieges", "AramRank", 260, 3, 0, &Pastimes::besiege},
    {"Bond stages", "FetterStage", 90, 3, 30},
    {"Deep Dungeon", "Dungeon", 60, 15, 0, &Pastimes::descend},
    {"World boss", "WorldBoss", 140, 5, 0, &Pastimes::strikeTheBoss},
    {"Guild sieges", "AramGuild", 260, 3, 0, &Pastimes::besiegeForTheGuild},
    {"Formation duels", "FormationPVP", 180, 4, 0, &Pastimes::duelInFormation},
    {"Own mine", "RuneGather", 30, 1, 0, &Pastimes::mineAlone},
    {"World mines", "RuneRival", 150, 3, 0, &Pastimes::takeAMine},
    {"National wars", "NationalWars", 100, 5, 0, &Pastimes::takeAPlace},
    {"Arena", "PVP", 75, 5, 0, &Pastimes::duel},
};

bool Pastimes::play(const Pastime& pastime) {
    const auto level = static_cast<int>(player.playerLevel());
    // A mode without a feature is open at every level here; whether it can be entered is left to
    // the server.
    if (!pastime.feature.empty() && !TheTables().IsSystemOpen(level, pastime.feature)) return false;
    const bool isPlayed = pastime.stageType != 0 ? player.winLastOf(pastime.stageType) : (this->*pastime.go)();
    // Callers that count time add the seconds themselves, but must not skip them again.
    if (isPlayed) server.skip(pastime.seconds);
    return isPlayed;
}

// Takes the first opponent offered; with none on offer there is no go.
bool Pastimes::duel() {
    const Value offered = server.ask("arena/init")["data"];
    if (!offered.isList() || offered.list().empty()) return false;
    const Value opponent = offered.list()[0]["opponentID"];
    return player.ask("arena/enterpvp", {{"oppID", opponent}}) &&
           player.ask("arena/clearpvp", {{"oppID", opponent}, {"win", 1}, {"RevengeTime", ""}});
}

// At least two members must be owned by now, as the first two are sent.
bool Pastimes::besiege() {
    const List<int> team = player.ownedMembers();
    return player.ask("arena/enterAram", {{"hero1", team[0]}, {"hero2", team[1]}}) &&
           player.ask("arena/clearAram", {{"win", 1}, {"reviveItem", 0}});
}

// Sends a single hero, the last of those owned, so at least one must be.
bool Pastimes::besiegeForTheGuild() {
    return player.ask("arena/enterGuildAram", {{"hero1", player.ownedMembers().back()}}) &&
           player.ask("arena/clearGuildAram", {{"win", 1}, {"reviveItem", 0}});
}

/// Begins again, once a day, when all stages are won.
bool Pastimes::setOut() {
    constexpr int expeditionType = 40;
    // The reset is asked for only when no stage can be won, and the second try only when the reset
    // was granted.
    return player.winLastOf(expeditionType) ||
           (player.ask("fighting/resetexpeditioncount", {{"count", 1}}) && player.winLastOf(expeditionType));
}

/// Every fifth floor has chests.
bool Pastimes::descend() {
    // An account without an entry counts as 0 and starts at floor 1; one that has finished floor 4
    // goes to floor 5.
    const std::int64_t floor = server.ledger()["profile"]["EndlessLevel"].toInteger().value_or(0) + 1;
    // Past the last floor the go consists of starting over, and it counts as played if the server
    // agrees.
    if (!TheTables().mEndlessLevelTable.HasKey(static_cast<int>(floor)))
        return player.ask("fighting/resetendlessinstance", {});
    const int levelID = TheTables().mEndlessLevelTable.GetValue(static_cast<int>(floor), "LevelID", 0);
    // A floor without a level has no battle, so its reward is fetched instead.
    if (levelID != 0) return player.win(levelID);
    return player.ask("fighting/getendlessreward", {{"Type", 0}});
}

bool Pastimes::strikeTheBoss() {
    // What tools/balance has measured at the levels 20 and 30.
    const std::int64_t level = player.playerLevel(), damage = 7 * level * level * level;
    const Value boss = server.ask("fighting/getWorldBoss")["boss_data"];
    return player.ask("fighting/enterWorldBoss", {{"stageID", boss["stage_id"]}}) &&
           player.ask("fighting/clearWorldBoss", {{"finished", true}, {"dmg", damage}});
}

/// With one hero in each formation. A chest that is ready is emptied first.
bool Pastimes::duelInFormation() {
    constexpr int chestCount = 4;
    const List<int> team = player.ownedMembers();
    // Checked before anything is sent, since each formation takes a hero of its own from the front
    // of the list.
    if (team.size() < FormationRules::formationCount) return false;
    // Both requests go out for every chest without asking for its state, and a refusal doesn't
    // stop the duel.
    for (int chest = 1; chest <= chestCount; ++chest)
        for (const char* step : {"arena/openformationgift", "arena/unlockformationgift"})
            player.ask(step, {{"Index", chest}});
    ValueMap formations;
    // The first round writes F1 = 1, F1H = the first hero, and F1S1 and F1S2 = 0; the second does
    // the same under F2 with the second hero.
    for (int i = 0; i < FormationRules::formationCount; ++i) {
        const std::string name = concat("F", i + 1);
        formations[name] = i + 1;
        formations[name + "H"] = team[i];
        for (const char* support : {"S1", "S2"}) formations[name + support] = 0;
    }
    return player.ask("arena/enterformationpvp", formations) && player.ask("arena/clearformationpvp", {{"win", 1}});
}

bool Pastimes::mineAlone() {
    // The answer is ignored, because there may be nothing to end yet.
    player.ask("mine/endmineperson", {});
    ValueMap team;
    // The size is read before the entry is added, so the keys run Hero1, Hero2 and so on.
    for (const int heroID : player.ownedMembers()) team[concat("Hero", team.size() + 1)] = heroID;
    return player.ask("mine/usemineperson", team);
}

/// Whatever is done is collected first.
bool Pastimes::takeAMine() {
    const ValueList team = Value::listOf(player.ownedMembers()).list();
    player.ask("mine/mineworlddata", {{"refresh", 1}});
    const Value offer = server.ledger()["mines"]["offer"];
    for (const Value& offered : offer.list()) {
        // One set of values serves all four requests, the win included.
        const ValueMap mine{{"ID", offered}, {"heroID", team}, {"Win", 1}};
        player.ask("mine/endmineworld", mine);
        // An empty mine is tried first; only if that is refused is its holder challenged. The
        // first mine gained ends the go, so each go takes one at most.
        if (player.ask("mine/getemptymineworld", mine) ||
            (player.ask("mine/challengemineworld", mine) && player.ask("mine/setchallengeresult", mine)))
            return true;
    }
    return false;
}

bool Pastimes::takeAPlace() {
    const ValueList team = Value::listOf(player.ownedMembers()).list();
    for (int place = 0; place < NationalWarsRules::placeCount; ++place) {
        // The same heroes attack and defend.
        ValueMap report{{"ID", place}, {"heroID", team}, {"defenseHeroID", team}, {"Win", 1}, {"IsEmpty", 0}};
        if (player.ask("mine/challengeNationalWars", report) && player.ask("mine/setNationalChallengeResult", report))
            return true;
        // Reached when the challenge or its result was refused. The place is then claimed as
        // empty, which is asked without a challenge, before the next one is tried.
        report["IsEmpty"] = 1;
        if (player.ask("mine/setNationalChallengeResult", report)) return true;
    }
    return false;
}
