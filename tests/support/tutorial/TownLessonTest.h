#pragma once
#include "game/model/quests/NewGuide.h"
#include "tests/support/LobbyTest.h"

/// A lesson of the sample tables, and an account for which it is due.
struct TownLesson {
    const char* name;
    int id;
    List<std::string> orders;
    /// What it teaches to send, if anything.
    const char* request = nullptr;

    friend void PrintTo(const TownLesson& lesson, std::ostream* out) { *out << lesson.name; }
};

/// Every lesson that the town gives.
std::vector<TownLesson> townLessons();

/// A `LobbyTest` in which one of them has just started. No other one will, and no battle is entered.
class TownLessonTest : public LobbyTest, public testing::WithParamInterface<TownLesson> {
public:
    static std::string nameOf(const testing::TestParamInfo<TownLesson>& lesson) { return lesson.param.name; }

protected:
    TownLessonTest() {
        guide.Initialize();
        startOver();
    }

    /// With a new player.
    void startOver();
    /// As after a kill: nothing is left but the ledger and the preferences.
    void logInAgain();
    /// Reads the talk, confirms the dialog or taps where the finger points. False when there is none of them.
    bool obey();
    /// Obeys that many times. False when the lesson is over by then.
    bool goOnFor(int taps);
    /// Until no lesson runs. Raises a `Fault` when that doesn't come about.
    void obeyToTheEnd();
    /// Lets no lesson start meanwhile.
    void closeWindows();
    /// Closes them, and expects a town without a lock.
    void expectFreedom();
    /// How often the server has done the lesson's request for this player.
    int deeds();

    NewGuide& guide = *NewGuide::Instance();

private:
    std::string device() const { return concat("pupil-", pupils); }

    int pupils = 0, earlierDeeds = 0;
};
