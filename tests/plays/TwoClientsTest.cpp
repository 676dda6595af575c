#include "engine/assets/Folders.h"
#include "game/model/messages/TalkManager.h"
#include "tests/support/social/SocialTest.h"

#include <cstdio>
#include <filesystem>

namespace {

/// The test's own client, and the whole game in another process, on one server.
class TwoClients : public SocialTest {
protected:
    TwoClients() {
        std::filesystem::create_directories(server.dataFolder() + "/files");
        std::filesystem::create_directory_symlink(programFolder() + "/assets", server.dataFolder() + "/files/assets");
    }
    ~TwoClients() override { awaitEnd(); }

    /// Starts the other game on a script of "tests/scripts/shared". Its device stays the same from start to start.
    void playBeside(std::string_view script) {
        const auto path = std::filesystem::path(__FILE__).parent_path() / "../scripts/shared" / script;
        const std::string command =
            formatText("cd '{0}' && '{1}/dawnbrand' --headless --fast --data other --server {2} --script '{3}'",
                       server.dataFolder(), programFolder(), server.url(), path.string());
        m_otherGame = popen(command.c_str(), "r");
    }
    /// Waits for the next line that its script prints.
    std::string nextPrinted() {
        std::string line;
        for (int letter; (letter = std::fgetc(m_otherGame)) != EOF && letter != '\n';)
            line += static_cast<char>(letter);
        return line;
    }
    void awaitEnd() {
        if (!m_otherGame) return;
        while (std::fgetc(m_otherGame) != EOF) {}
        EXPECT_EQ(pclose(std::exchange(m_otherGame, nullptr)), 0);
    }
    /// Of a channel, the newest first.
    static List<std::string> saidByAurora(const TalkManager::Lines& lines) {
        List<std::string> texts;
        for (const Ref<TalkData>& line : lines)
            if (line->Name == "Aurora") texts.add(line->TalkText);
        return texts;
    }

private:
    std::FILE* m_otherGame = nullptr;
};

TEST_F(TwoClients, ReadEachOtherInBothChannelsWithinOnePoll) {
    become("Aurora", {concat("guild ", lionheart), "set profile.name Basil"});
    server.skip(1);
    tap("objTalkBtn");
    rest();
    type("_input", "Anybody there?");
    tap("_Talk_Btn");
    server.skip(5);
    runFor(5);
    tap("guildBtn");
    type("_guildinput", "Our secret");
    tap("_Guild_Talk_Btn");

    playBeside("chat-partner.play");
    const std::string lines = nextPrinted();
    EXPECT_THAT(lines + nextPrinted(), AllOf(HasSubstr("Basil: Our secret"), HasSubstr("Basil: Anybody there?")));
    awaitEnd();

    const TalkManager& talk = *player.TalkInformation;
    runFor(talk.waitToSyncSeconds + 0.1f);
    EXPECT_THAT(saidByAurora(talk.TalkList), ElementsAre("Hello yourself"));
    EXPECT_THAT(saidByAurora(talk.GuildTalkList), ElementsAre("[FF0000]Safe with me"));
    back();
    rest();
    EXPECT_THAT(textOf("lsLable/Line0"), HasSubstr("Safe with me"));
}

TEST_F(TwoClients, OneAppliesToTheOthersGuildTradesFavoursAndIsThrownOutInTheHall) {
    constexpr int soul = 600001;
    become("Aurora", {"set profile.name Basil", concat("give ", soul)});
    foundGuild();
    for (const char* step : {"_manager_Btn", "_setting_Btn", "_type_Btn", "_setting_Line_Btn", "_confirm_Btn"})
        tap(step);
    playBeside("grown-player.play");
    awaitEnd();

    playBeside("guild-partner.play");
    ASSERT_EQ(nextPrinted(), "Applied");
    tap("_join_Btn");
    ASSERT_EQ(textOf("Applicant0/Plate/Name"), "Aurora");
    tap("Applicant0/_sure_Btn");
    closeAllWindows();

    // She has found herself in the guild, saluted its leader and asked for a soul.
    ASSERT_EQ(nextPrinted(), "Dawnguard");
    const unsigned coins = player.Coin();
    openHall();
    tap("_getgod_Btn");
    tap("_respect_Gain_Btn");
    EXPECT_EQ(player.Coin(), coins + 3000);
    back();
    tap("_battle_market_Btn");
    tap("_Main_Btn");
    confirm();
    runFor(2);
    closeAllWindows();
    EXPECT_EQ(player.GetItemAmountByID(soul), 0);
    EXPECT_EQ(mailedTo(2).valueOr(concat(soul)), 1);

    openHall();
    for (const char* step : {"_manager_Btn", "_main_UI/_manager_Btn", "_manager_grid/View/Rows/Member1"}) tap(step);
    tap("_manager_Kick_Btn");
    confirm();
    EXPECT_EQ(nextPrinted(), "You are no longer in the guild.");
    EXPECT_THAT(nextPrinted(), HasSubstr("00:59:"));
    awaitEnd();
    expectInStepWithLedger();
}

} // namespace
