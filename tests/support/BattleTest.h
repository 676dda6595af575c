#pragma once
#include "game/battle/flow/ZephMainController.h"
#include "tests/support/LobbyTest.h"

/// A `LobbyTest` that goes on into real battles. Its player has three heroes in the team, and every stage open.
class BattleTest : public LobbyTest {
protected:
    /// Has no lessons.
    static constexpr int plainLevel = 100102;

    BattleTest();

    void joinGuild();
    /// Up to the loading page's prompt, with the level's own team unless told. For a guild's level the player joins a
    /// guild that has opened it.
    void load(int levelID = plainLevel, int teamID = 0);
    void awaitLoadingPage();
    /// Taps that page, and waits until the player has the controls.
    void begin();
    void enter(int levelID = plainLevel) {
        load(levelID);
        begin();
    }
    /// The heroes fight, pick up and walk on by themselves.
    void playByItself();
    /// Who may withstand a lethal blow, or rise after it, loses that.
    static void makeMortal(IController& actor);
    /// A lethal blow kills whoever it strikes.
    static void strike(IController& actor, int damage);
    void wipeOutTheTeam();
    /// Nothing survives but the preferences' file as it is now; then the login asks for an unfinished battle.
    void killAndLogIn();
    /// Accepts that offer, up to the loading page's prompt.
    void resume();
    /// Raises a `Fault` that says what didn't come.
    void await(std::string_view what, const std::function<bool()>& condition, float seconds = 30);
    void awaitScene(std::string_view name, float seconds = 30);

    /// A sound with that in its name is playing.
    static bool isHeard(std::string_view sound);

    static ZephMainController& battle() { return *ZephMainController::Instance(); }
};
