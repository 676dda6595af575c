#pragma once
#include "game/model/guild/GuildManager.h"
#include "game/net/CJsonValue.h"
#include "tests/support/Dialogs.h"
#include "tests/support/LobbyTest.h"

using testing::AllOf, testing::Not, testing::StartsWith;

/// A lobby in the populated world, for the chat, the leaderboards and guilds. The player can be exchanged for another.
class SocialTest : public LobbyTest {
protected:
    // Two of the inhabitants' guilds, and two members of the second
    static constexpr int sunwardens = 1001, lionheart = 1002;
    static constexpr std::int64_t lionheartsLeader = 900002, lionheartsOfficer = 900007;

    /// The account "Aurora" is 1, and has level 20, three heroes, coins and gems.
    SocialTest();

    /// Goes on as the player of that name, who is made like the first if there is none, after these orders.
    void become(const std::string& name, const List<std::string>& orders = {});
    /// Lets time pass, and waits for the chat's next poll.
    void waitForPoll(int skippedSeconds = 0);

    void openHall();
    /// By taps, with the first of the free icons. The hall is open afterwards.
    void foundGuild(std::string_view name = "Dawnguard");

    Value ledgerOf(std::int64_t account) { return *parseJson(server.order(concat("ledger ", account))); }
    Value guildDocument(int id) { return (*parseJson(server.order("shared guilds")))["byId"][concat(id)]; }
    /// What the mails of an account carry, by item id.
    Dictionary<std::string, int> mailedTo(std::int64_t account);
};
