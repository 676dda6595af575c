#pragma once
#include "game/model/player/Player.h"
#include "tests/support/Dialogs.h"
#include "tests/support/ServerTest.h"

/// A `ServerTest` whose player is logged in, has a name, and is loaded. The player is new: level 1 with the hero 10101,
/// 5,000 coins and 100 free gems. Every feature switch is as the server has it.
///
///     prepare({"give 511001 5", "set profile.level 20"});
///     player.Talent({{10101, {{0, {1}}}}});
///     settle();
///     expectInStepWithLedger();
class AccountTest : public ServerTest {
protected:
    AccountTest() { logIn(); }

    /// Logs in as the guest of that device, with a new player when there is none, and loads the account.
    void logIn(std::string_view device = "test-device");
    /// Loads the account from the ledger, as a login does. It replaces the player's managers, heroes and items.
    void reload();
    /// Gives the server these orders, and reloads.
    void prepare(const List<std::string>& orders);

    /// Fails, naming the members that differ, unless a fresh load gives the state that the client has now. It leaves
    /// the account as `reload` does, so a lobby test that goes on has to enter the lobby again.
    void expectInStepWithLedger();
    /// The same, and compares the progress of all quests too, which each side has counted by itself.
    void expectQuestsInStep();

    Player& player = ThePlayer();
};
