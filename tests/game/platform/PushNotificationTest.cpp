#include "game/model/messages/PushNotification.h"
#include "game/rules/Currency.h"

#include "engine/device/Device.h"
#include "engine/device/Notifications.h"
#include "engine/device/StandIns.h"
#include "game/foundation/time/GUtTime.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/pvp/AramManger.h"
#include "game/platform/Option.h"
#include "game/platform/RemoteNotification.h"
#include "game/session/Main.h"
#include "game/session/ServerClock.h"
#include "tests/support/Recorder.h"
#include "tests/support/ServerTest.h"

namespace {

class Reminders : public GameTest {
protected:
    Reminders() { setClocks(10); }

    /// The device's and the server's calendar both show that hour.
    static void setClocks(int hour) {
        const std::int64_t utc = GLib::GUtTime::DataTimeToUnixTime(DateTime(2024, 1, 9, hour));
        Clocks::setDevice(utc);
        ServerClock::SetServerTime(utc + DateTime::now().deviceOffset().wholeSeconds(), utc);
    }
    /// "number text-key minutes-from-now" for each.
    static std::string planned() {
        List<std::string> all;
        for (const PlannedNotification& each : Notifications::planned())
            all.add(concat(each.number, " ", each.text, " ", roundHalfAway((each.dueAt - Clocks::device()) / 60)));
        return join(all, ", ");
    }

    Ref<PushNotification> push = PushNotification::Instance();
    Player& player = ThePlayer();
    Ref<Option> option = Option::Instance();
};

TEST_F(Reminders, OfTheShopComeAtItsNextRefreshButNotAtNightWhenAsked) {
    setTable(data.mShopSettingTable,
             "ShopID, AutoRefreshTime1, AutoRefreshTime2, AutoRefreshTime3\n1, 0, 0, 0\n2, 23:30, 9:00, 0");
    const struct {
        int hour;
        bool atNight;
        const char* expected;
    } cases[] = {{8, false, "4 UI60037 60"}, {9, true, "4 UI60037 870"}, {10, false, ""}};
    for (const auto& each : cases) {
        setClocks(each.hour);
        option->nightBtn.Set(each.atNight);
        push->pushShopNotify();
        EXPECT_EQ(planned(), each.expected) << each.hour;
    }

    setTable(data.mShopSettingTable, "ShopID, AutoRefreshTime1\n1, 9:00");
    push->pushShopNotify();
    EXPECT_EQ(planned(), "4 UI60037 1380");
}

TEST_F(Reminders, OfStaminaFollowThePlayerAndTheSwitches) {
    player.SetStamina(0, 60);
    EXPECT_EQ(planned(), concat("1 UI131000 ", The<PlayerResources>().AllStaminaCountDown() / 60));
    player.AddItem(ItemIds::stamina, 10, false);
    EXPECT_EQ(planned(), concat("1 UI131000 ", The<PlayerResources>().AllStaminaCountDown() / 60));
    player.SetStamina(9999, 0);
    EXPECT_EQ(planned(), "");

    The<PlayerResources>().SetFreeStamina(1, 600);
    push->checkFreeStaminaNotify();
    EXPECT_EQ(planned(), "5 UI131002 10, 6 UI131003 490");
    The<PlayerResources>().SetFreeStamina(2, 600);
    push->checkFreeStaminaNotify();
    EXPECT_EQ(planned(), "5 UI131002 10");

    option->notifyStaminaGained.Set(false);
    EXPECT_EQ(planned(), "");
    push->checkFreeStaminaNotify();
    EXPECT_EQ(planned(), "");
}

TEST_F(Reminders, ComeAfterANightThatTheClocksHaveShortened) {
    setenv("TZ", "Europe/Berlin", 1);
    tzset();
    Clocks::setDevice(1'711'832'400); // 30 March 2024, 22:00
    option->nightBtn.Set(false);
    The<PlayerResources>().SetFreeStamina(2, 34200);
    push->checkFreeStaminaNotify();
    EXPECT_EQ(planned(), "5 UI131002 570") << "at 8:30";
}

TEST_F(Reminders, OfSkillPointsFollowEveryUse) {
    The<PlayerResources>().SetSkillPoint(0, 60);
    EXPECT_THAT(planned(), testing::StartsWith("2 UI131001"));
    The<PlayerResources>().SetSkillPoint(9999, 0);
    EXPECT_EQ(planned(), "");
}

TEST_F(Reminders, FollowALevelThatHoldsMore) {
    The<PlayerResources>().SetSkillPoint(0, 60);
    The<PlayerVip>().SetVIPExp(1'000'000);
    EXPECT_EQ(planned(), concat("2 UI131001 ", roundHalfAway(The<PlayerResources>().AllSkillPointCountDown() / 60.f)));
    The<PlayerResources>().SetSkillPoint(9999, 0);

    player.SetStamina(0, 60);
    The<PlayerLevel>().SetLevel(40);
    EXPECT_EQ(planned(), concat("1 UI131000 ", roundHalfAway(The<PlayerResources>().AllStaminaCountDown() / 60.f)));
}

TEST_F(Reminders, OfTheGuildAreForItsLeaderOnly) {
    GuildManager& guild = *player.GuildInformation;
    guild.GuildInfor->guildid = 7;
    guild.GuildMemberList = {{player.AccountID(), GuildMember::leaderPost}};
    push->addGuildNotify();
    EXPECT_EQ(planned(), "11 UI131009 2880");
    guild.GuildMemberList[0].state = 1;
    FrameLoop::setPaused(true);
    EXPECT_EQ(planned(), "") << "The post may be another's since the town was entered.";
}

TEST_F(Reminders, OfTheFirstRestedHeroArePlannedWhenTheAppGoesAway) {
    for (const int minutes : {30, -5, 10})
        player.aramManger->aramRankHeroDict[minutes] = make<AramHero>(10101, 1, minutes * 60);
    FrameLoop::setPaused(true);
    EXPECT_EQ(planned(), "12 UI131010 10");
}

using PushRegistration = ServerTest;

TEST_F(PushRegistration, GoesToItsHostOnlyOnAndroidWithAnId) {
    const Ref<RemoteNotification> remote = SceneObject::create("Lobby")->add<RemoteNotification>();
    remote->APPLICATION_SENDER_ID = "1";
    remote->NOTI_SERVER_HOST = server.url() + "/nobody/listens";
    const auto warningsOfRegistering = [&] {
        logged.clear();
        remote->Register();
        frame();
        settle();
        frame();
        return logged;
    };
    EXPECT_THAT(warningsOfRegistering(), IsEmpty());
    Device::facts().platform = "Android";
    EXPECT_THAT(warningsOfRegistering(), ElementsAre(HasSubstr("wasn't uploaded: 404")));
}

TEST_F(PushRegistration, UploadsItsIdOnlyAfterASuccess) {
    Recorder host;
    Device::facts().platform = "Android";
    Device::facts().model = "Pocket 5&6";
    const Ref<RemoteNotification> remote = SceneObject::create("Lobby")->add<RemoteNotification>();
    remote->APPLICATION_SENDER_ID = "1";
    remote->NOTI_SERVER_HOST = host.url();
    remote->AppName = "dawn";
    for (const std::string outcome : {"refusal", "failure", "silence", "success"}) {
        EXPECT_THAT(host.requests(), IsEmpty());
        play("device push " + outcome);
        remote->Register();
        Clocks::skip(StandIns::patienceSeconds);
        settle();
        if (outcome != "success") EXPECT_THAT(logged, testing::Contains(HasSubstr("ended in " + outcome)));
    }
    ASSERT_EQ(host.requests().size(), 1);
    ValueMap form;
    const Value request = host.last();
    for (const Value& field : request["form"].list()) form[field.list()[0].text()] = field.list()[1];
    EXPECT_FALSE(form["regid"].text().empty());
    form.erase("regid");
    EXPECT_EQ(Value(form), Value(ValueMap{{"app", "dawn"}, {"device", Main::GetMachineID()}, {"model", "Pocket 5&6"}}));
}

} // namespace
