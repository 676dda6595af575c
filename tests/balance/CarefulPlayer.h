#pragma once
#include "tests/support/PracticeServer.h"

/// Wins levels past the game, and spends what they bring on one team, as a player does who follows the red dots. What
/// an account of its has at a level is thus what the levels before it have paid for.
class CarefulPlayer {
public:
    /// The account that has logged in last. Members that it doesn't own yet wait until it does.
    CarefulPlayer(PracticeServer& server, engine::List<int> team) : server(server), team(std::move(team)) {}
    /// Keeps all that it earns from now on.
    void stopSpending() { isSpending = false; }
    /// Pays its stamina itself from now on, and leaves it to the caller to let time pass.
    void liveByTheClock() { isByTheClock = true; }

    /// Wins the story's levels that come before this one, each once, or again where the next asks for a higher player.
    /// For a level of another kind, those that ask for no more than it does, and then all that is open, over and over,
    /// until the player has that level, or the one that it asks for. May be called again for a later one.
    void playUpTo(int levelID, int playerLevelWanted = 0);
    /// Sends the members that are owned to the level.
    void lineUpFor(int levelID);
    /// Wins the last level of such stages that can be entered now, with all that it drops; false when none can.
    bool winLastOf(int stageType);
    /// The first level on the story's maps that it hasn't won; 0 when it has won them all.
    int nextOfTheStory();
    /// With all that it drops. False when it can't be entered now.
    bool win(int levelID);
    void spend();
    /// Sends a request past the game; false when the server refuses.
    bool ask(std::string_view action, const engine::ValueMap& params);
    engine::List<int> ownedMembers();
    std::int64_t playerLevel() { return server.ledger()["profile"]["level"].integer(); }

private:
    /// Collects what its wins have earned, and spends it.
    void settle();
    /// From the hardest down.
    void repeatWhatIsOpen(int playerLevelWanted);
    void claim();
    void wearBestPieces(int heroID);
    void sellOtherPieces();
    void drinkPotions();
    bool raiseStar(int heroID);
    bool raiseRank(int heroID);
    bool raiseSkills(int heroID);
    bool enhancePieces(int heroID);
    engine::List<int> lowestFirst(std::string_view member);

    PracticeServer& server;
    const engine::List<int> team;
    bool isSpending = true, isByTheClock = false;
    int lastOfStory = 0;
};
