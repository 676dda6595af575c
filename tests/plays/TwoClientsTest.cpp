#include "engine/assets/Folders.h"
#include "game/model/messages/TalkManager.h"
#include "tests/support/social/SocialTest.h"

#include <filesystem>

namespace {

/// The test's own client, and the whole game in another process, on one server.
class TwoClients : public SocialTest {
protected:
    /// Lets a new player play a script of "tests/scripts/shared" to its end, and answers what that has printed.
    std::string playBeside(std::string_view script) {
        namespace files = std::filesystem;
        const std::string& folder = server.dataFolder();
        files::create_directories(folder + "/files");
        files::create_directory_symlink(programFolder() + "/assets", folder + "/files/assets");
        const files::path path = files::path(__FILE__).parent_path() / "../scripts/shared" / script;
        const std::string command = formatText(
            "cd '{0}' && '{1}/dawnbrand' --headless --fast --data other --server {2} --script '{3}' > printed", folder,
            programFolder(), server.url(), path.string());
        EXPECT_EQ(std::system(command.c_str()), 0);
        return *readFile(folder + "/printed");
    }
    /// Of a channel, the newest first.
    static List<std::string> saidByAurora(const TalkManager::Lines& lines) {
        List<std::string> texts;
        for (const Ref<TalkData>& line : lines)
            if (line->Name == "Aurora") texts.add(line->TalkText);
        return texts;
    }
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

    EXPECT_THAT(playBeside("chat-partner.play"),
                AllOf(HasSubstr("Basil: Our secret"), HasSubstr("Basil: Anybody there?")));

    const TalkManager& talk = *player.TalkInformation;
    runFor(talk.waitToSyncSeconds + 0.1f);
    EXPECT_THAT(saidByAurora(talk.TalkList), ElementsAre("Hello yourself"));
    EXPECT_THAT(saidByAurora(talk.GuildTalkList), ElementsAre("[FF0000]Safe with me"));
    back();
    rest();
    EXPECT_THAT(textOf("lsLable/Line0"), HasSubstr("Safe with me"));
}

} // namespace
