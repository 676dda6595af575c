#include "game/lobby/screen/LobbyChat.h"
#include "game/model/messages/TalkManager.h"
#include "game/model/player/money/PlayerWallet.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/chat/TalkTexts.h"
#include "game/ui/screens/chat/UIGuildTalk.h"
#include "tests/support/social/SocialTest.h"

namespace {

class Chat : public SocialTest {
protected:
    void openChat() {
        tap("objTalkBtn");
        rest();
    }
    /// After the pause between two lines.
    void say(std::string_view text) {
        server.skip(5);
        runFor(5);
        const bool toGuild = isShown("_guildinput");
        type(toGuild ? "_guildinput" : "_input", text);
        tap(toGuild ? "_Guild_Talk_Btn" : "_Talk_Btn");
    }
    /// The rows on show, the newest first.
    static List<Ref<SceneObject>> rows() {
        List<Ref<SceneObject>> shown = shownObject("_grid/View/Rows")->children();
        shown.removeIf([](const Ref<SceneObject>& row) { return !row->isActive(); });
        std::ranges::sort(shown, {}, [](const Ref<SceneObject>& row) { return std::abs(row->localPosition().y); });
        return shown;
    }
    static std::string newestLine() { return rows().front()->getBelow<Label>()->text(); }
    TalkManager& talk() { return *player.TalkInformation; }
};

TEST_F(Chat, TwoPlayersReadEachOtherAndOnlyMembersReadTheGuild) {
    become("Aurora", {concat("guild ", lionheart)});
    openChat();
    say("Anybody there?");
    EXPECT_THAT(newestLine(), HasSubstr("Aurora:[-] Anybody there?"));
    EXPECT_EQ(textOf("_TalkText"), "Free messages left today: 19");
    tap("guildBtn");
    say("Our secret");
    screenshot("ChatGuild");
    expectInStepWithLedger();

    become("Basil");
    EXPECT_THAT(textOf("lsLable/Line0"), HasSubstr("Aurora: Anybody there?"));
    openChat();
    tap("guildBtn");
    EXPECT_THAT(takeAlert(), HasSubstr("Join a guild"));

    become("Basil", {concat("guild ", lionheart)});
    openChat();
    EXPECT_THAT(newestLine(), HasSubstr("Our secret"));
    server.skip(1);
    server.order("say 1 world Here I am");
    waitForPoll();
    EXPECT_THAT(newestLine(), HasSubstr("Here I am"));
    screenshot("ChatWorld");
}

TEST_F(Chat, ReadMarksOutlastALogin) {
    EXPECT_TRUE(talk().WorldTalkHint);
    server.skip(2);
    openChat();
    back();
    become("Aurora");
    EXPECT_FALSE(talk().WorldTalkHint);

    server.skip(5);
    server.order("say 900001 world Psst");
    become("Aurora");
    EXPECT_TRUE(talk().WorldTalkHint);
    EXPECT_FALSE(talk().GuildTalkHint);
}

TEST_F(Chat, TheServerHearsOfTheLastReadingLessItsCalendarsOffset) {
    constexpr int offset = 8 * 3600;
    const std::int64_t now = truncateToInt64(Clocks::server());
    Main::SetServerTime(now + offset, now);
    openChat();
    say("Good evening");
    EXPECT_NEAR(server.requests("player/usetalk").back()["params"]["time"].number(), now - offset, 60);
}

TEST_F(Chat, WhatIsSaidAfterTheClockWasSetBackCountsAsTheNewest) {
    become("Aurora", {concat("guild ", lionheart)});
    server.order("say 900001 world Before");
    server.order(concat("say ", lionheartsLeader, " guild Before"));
    server.order("clock -86400");
    become("Aurora");
    openChat();
    for (const char* tab : {"worldBtn", "guildBtn"}) {
        tap(tab);
        say("After");
        waitForPoll();
        EXPECT_THAT(newestLine(), HasSubstr("After")) << tab;
    }
}

TEST_F(Chat, TheHeraldRepeatsWhatTheNewsTellOfPlayers) {
    server.order("notice 20 [b]Ada 1 7");
    openChat();
    server.skip(1);
    server.order("notice 20 Bo 1 8");
    waitForPoll();
    waitForPoll();
    EXPECT_THAT(newestLine(), AllOf(HasSubstr("Herald:[-] Fortune smiles on"), HasSubstr("Bo[-]: 8 gems")));
    EXPECT_THAT(rows()[1]->getBelow<Label>()->text(), HasSubstr(concat("[", '\0', "b]Ada")));
    screenshot("ChatHerald");
}

TEST_F(Chat, LinesBeyondTheFreeOnesCostGemsAndThePauseHoldsAfterALogin) {
    become("Aurora", {"set today.counters.usedFreeTalk 20"});
    const unsigned gems = player.Gem();
    openChat();
    say("Worth it");
    EXPECT_THAT(dialogTexts(), ElementsAre(HasSubstr("2[-] gems")));
    confirm();
    EXPECT_EQ(player.Gem(), gems - 2);
    tap("_Talk_Btn");
    EXPECT_THAT(takeAlert(), HasSubstr("Not so fast"));
    expectInStepWithLedger();

    server.restart();
    become("Aurora");
    openChat();
    type("_input", "Again");
    tap("_Talk_Btn");
    confirm();
    EXPECT_THAT(takeAlert(), HasSubstr("Not so fast"));
    EXPECT_EQ(textOf("_input/label"), "Again");
    EXPECT_EQ(player.Gem(), gems - 2);
}

TEST_F(Chat, TheNewDaysFreeLinesShowInTheOpenWindow) {
    become("Aurora", {"set today.counters.usedFreeTalk 20"});
    openChat();
    server.skip(24 * 3600);
    for (int i = 0; i < 4; ++i) rest();
    EXPECT_EQ(textOf("_TalkText"), "Free messages left today: 20");
}

TEST_F(Chat, WhatAPlayerTypesIsNoMarkupAndBannedWordsAreMasked) {
    server.order("set profile.name [b]Eve");
    server.skip(1);
    server.order("say 1 world [00000000]gone[-][-] you idiot");
    openChat();
    const std::string line = newestLine();
    EXPECT_THAT(line, AllOf(Not(HasSubstr("[00000000]")), Not(HasSubstr("[b]")), Not(HasSubstr("gone[-]"))));
    EXPECT_THAT(replaceAll(line, std::string(1, '\0'), ""), HasSubstr("[b]Eve:[-] [00000000]gone[-][-] you *****"));
}

TEST_F(Chat, ALongLogIsBoundedAndAReaderWhoHasScrolledBackIsLeftAlone) {
    for (int line = 0; line < 70; ++line) server.order(concat("say 900001 world Line ", line));
    openChat();
    EXPECT_LE(talk().TalkList.size(), 51);
    play("drag 300 150 300 450 0.5\nwait 2");
    const std::string read = newestLine();
    EXPECT_THAT(read, Not(HasSubstr("Line 69")));

    server.order("say 900001 world Fresh");
    waitForPoll();
    EXPECT_EQ(newestLine(), read);
    for (int swipe = 0; swipe < 3; ++swipe) play("drag 300 450 300 130 0.2\nwait 2");
    EXPECT_THAT(newestLine(), HasSubstr("Fresh"));
}

TEST_F(Chat, PollingGoesOnAfterAnyBadReplyAndEndsWithTheLobby) {
    for (const char* mishap : {"rubbish player/gettalk", "answer player/gettalk {}"}) {
        server.order(mishap);
        waitForPoll();
        EXPECT_FALSE(talk().TempTalkList.empty()) << mishap;
    }
    server.order("refuse player/gettalk");
    waitForPoll();
    confirm();
    waitForPoll();

    const int polls = server.requests("player/gettalk").size();
    Scenes::load("Gallery");
    runFor(12);
    EXPECT_EQ(server.requests("player/gettalk").size(), polls);
}

TEST_F(Chat, WhoHasJustBeenTakenIntoAGuildReadsItsMembersNames) {
    server.order(concat("guild ", lionheart));
    waitForPoll();
    rest();
    ASSERT_FALSE(talk().GuildTalkList.empty());
    for (const Ref<TalkData>& line : talk().GuildTalkList) EXPECT_NE(line->Name, "Unknown member");
}

TEST_F(Chat, ANewcomerWhoAsksForASoulAtOnceIsNamed) {
    foundGuild();
    waitForPoll(30);
    rest();
    EXPECT_EQ(TheGuild().GuildMemberList.size(), 2);
    ASSERT_FALSE(talk().GuildTalkList.empty());
    for (const Ref<TalkData>& line : talk().GuildTalkList) EXPECT_NE(line->Name, "Unknown member");
}

TEST_F(Chat, WhoIsThrownOutOfAGuildSeesNoMoreOfItsLines) {
    become("Aurora", {concat("guild ", lionheart)});
    openChat();
    tap("guildBtn");
    say("Hello");
    server.order("expel");
    say("Still there?");
    confirm();
    EXPECT_THAT(textOf("lsLable/Line0"), Not(HasSubstr("Guild")));
}

TEST_F(Chat, ItsButtonOpensItWhileAPollIsOnItsWay) {
    server.order("stall player/gettalk");
    play("wait 10.5\ntap objTalkBtn\nwait 0.5");
    EXPECT_TRUE(isShown("UITalk_2"));
    server.order("release");
    waitForPoll();
    EXPECT_FALSE(TheGuild().TalkFast);
}

TEST_F(Chat, ASoulIsGivenFromItsLineAndAnExpiredRequestOnlyLosesItsButton) {
    become("Aurora", {concat("guild ", lionheart)});
    const auto isOpen = [](const Ref<TalkData>& line) { return line->IsOpenRequest(); };
    for (const Ref<TalkData>& line : TalkManager::Lines(talk().GuildTalkList))
        if (isOpen(line)) server.order(concat("give ", line->Gift));
    become("Aurora");
    openChat();
    tap("guildBtn");
    tap("_beg_Btn");
    waitForPoll();
    confirm();
    runFor(2);
    back();
    EXPECT_EQ(std::ranges::count_if(talk().GuildTalkList, isOpen), 1);
    EXPECT_EQ(The<PlayerWallet>().GuildCoin(), 50);

    const Ref<TalkData> other = *talk().GuildTalkList.findIf(isOpen);
    other->TalkTime -= TimeSpan::fromHours(9);
    tap("_beg_Btn");
    confirm();
    EXPECT_FALSE(isShown("_beg_Btn"));
    EXPECT_EQ(other->GiveChipName, "");
    EXPECT_EQ(server.requests("guild/givechip").size(), 1);
    expectInStepWithLedger();
}

TEST_F(Chat, TheOlderWindowAsksBeforeEveryLineAndPutsOwnOnesOnTheRight) {
    server.order(concat("share guilds byId.", lionheart, ".record.PostGuild 1"));
    become("Aurora", {concat("guild ", lionheart)});
    LobbyChat::bNewTalk = false;
    TheGuild().GetGuildTalkList(true);
    rest();
    rest();
    EXPECT_EQ(TheGuild().GuildTalkList.size(), 1);
    say("Old times");
    confirm();
    EXPECT_EQ(textOf("RightSlot/_text"), "Old times");
    screenshot("ChatOlder");

    const int polls = server.requests("player/gettalk").size();
    play("tap guildBtn\nwait 0.2\ntap worldBtn\nwait 0.2\ntap guildBtn");
    rest();
    EXPECT_EQ(server.requests("player/gettalk").size(), polls + 1);
    EXPECT_TRUE(isShown("_chip_UI") && isShown("_top_Post"));
    screenshot("ChatOlderGuild");
}

class Announcements : public WindowTest {};

TEST_F(Announcements, TheyRepeatWithinTheirTimeAndRestInTheirQuietHours) {
    struct Case {
        const char *why, *post;
        std::optional<int> oldestMessageMinutesAgo;
        int appearances;
    };
    const Case cases[] = {
        {"every ten minutes", R"({"StartTime": -1500, "EndTime": 60, "DuringTime": 10})", {}, 3},
        {"five at the least", R"({"StartTime": -1200, "EndTime": 60, "DuringTime": 0})", {}, 5},
        {"over", R"({"StartTime": -1500, "EndTime": -1, "DuringTime": 10})", {}, 0},
        {"to come", R"({"StartTime": 60, "EndTime": 900, "DuringTime": 10})", {}, 0},
        {"a hundred at most", R"({"StartTime": -900000, "EndTime": 60, "DuringTime": 5})", {}, 100},
        {"from the oldest message", R"({"StartTime": -900000, "EndTime": 60, "DuringTime": 5})", 12, 3},
    };
    for (const Case& each : cases) {
        const TalkPost post{CJsonValue(each.post)};
        const DateTime now = ServerClock::ServerUtcTime();
        std::optional<DateTime> oldest;
        if (each.oldestMessageMinutesAgo) oldest = now - TimeSpan::fromMinutes(*each.oldestMessageMinutesAgo);
        EXPECT_EQ(post.Appearances(now, oldest).size(), each.appearances) << each.why;
    }
    const TalkPost night{CJsonValue(R"({"StopStartHour": 22, "StopEndHour": 6})")};
    EXPECT_TRUE(night.IsQuietAt(22) && night.IsQuietAt(5));
    EXPECT_FALSE(night.IsQuietAt(6) || TalkPost{CJsonValue(R"({"StopEndHour": 6})")}.IsQuietAt(3));
}

TEST_F(Announcements, TheirTitlesAndTextsBringColours) {
    const TalkData fair("[FF0000]Fair[-]", "[00FF00]Tonight[-]", ServerClock::ServerUtcTime());
    for (const std::string& line : {TalkTexts::WindowLine(fair), TalkTexts::TickerLine(fair)})
        EXPECT_THAT(line, AllOf(HasSubstr("[FF0000]Fair"), HasSubstr("[00FF00]Tonight")));
}

} // namespace
