#pragma once
#include "tests/balance/CarefulPlayer.h"

/// The modes beside the story, a go at a time, each won past the game.
class Pastimes {
public:
    struct Pastime {
        std::string_view name, feature; ///< the row of the table "system_open_level" that opens it
        int seconds;                    ///< that a go takes, with the way there
        int goesADay;                   ///< at most
        int stageType;                  ///< of the levels that are played; 0 for a mode with requests of its own
        bool (Pastimes::*go)() = nullptr;
    };
    static const engine::List<Pastime> all;

    Pastimes(PracticeServer& server, CarefulPlayer& player) : server(server), player(player) {}
    /// False when there is no go to be had now.
    bool play(const Pastime& pastime);

private:
    bool setOut();
    bool duel();
    bool besiege();
    bool besiegeForTheGuild();
    bool descend();
    bool strikeTheBoss();
    bool duelInFormation();
    bool mineAlone();
    bool takeAMine();
    bool takeAPlace();

    PracticeServer& server;
    CarefulPlayer& player;
};
