#include "engine/device/Device.h"
#include "engine/device/StandIns.h"
#include "game/platform/Analytics.h"
#include "game/platform/DeviceBridges.h"
#include "game/platform/FacebookManager.h"
#include "game/platform/PlayGamesManager.h"
#include "game/platform/RewardVideo.h"
#include "game/platform/ServerInterface.h"
#include "tests/support/EngineTest.h"

namespace {

class PhoneServices : public EngineTest {
protected:
    /// A callback that notes what it is given.
    template<class T> Callback<void(T)> noting() {
        return {nullptr, [this](T answer) { answers.add(concat(answer)); }};
    }
    /// What has been answered by the time that even a silent service is given up.
    List<std::string> takeAnswers() {
        Clocks::skip(StandIns::patienceSeconds);
        frame();
        return std::exchange(answers, {});
    }

    List<std::string> answers;
};

TEST_F(PhoneServices, TellTheirCallersOfEveryOutcome) {
    Device::facts().platform = "Android";
    const std::pair<const char*, List<std::string>> cases[] = {
        {"refusal", {"cancel", "false", "false", "The download ended in refusal."}},
        {"failure", {"failed", "false", "false", "The download ended in failure."}},
        {"silence", {"timeout", "false", "false", "The download ended in silence."}},
        {"success", {"", "true", "true", "", "reward"}},
    };
    for (const auto& [outcome, expected] : cases) {
        for (const char* service : {"signIn", "permission", "expansionFiles", "rewardVideo"})
            play(concat("device ", service, " ", outcome));
        FacebookManager::Login({}, noting<const std::string&>());
        PlayGamesManager::SignIn(noting<bool>());
        PermissionBridge::Instance()->Request("storage", noting<bool>());
        ExpansionFiles::Download(nullptr, noting<const std::string&>());
        RewardVideo::ShowRewardVideo({nullptr, [this] { answers.add("reward"); }});
        EXPECT_THAT(answers, IsEmpty());
        frame();
        EXPECT_EQ(answers.empty(), outcome == std::string("silence"));
        EXPECT_THAT(takeAnswers(), testing::ElementsAreArray(expected)) << outcome;
        EXPECT_EQ(FacebookManager::IsLoggedIn(), expected[0].empty());
    }
}

TEST_F(PhoneServices, SignInSilentlyOnlyForAPlayerWhoHasAgreed) {
    PlayGamesManager::SignInSilently(noting<bool>());
    PlayGamesManager::SignIn(noting<bool>());
    EXPECT_THAT(takeAnswers(), ElementsAre("false", "true"));
    const std::string user = PlayGamesManager::UserId(), code = PlayGamesManager::ServerAuthCode();

    PlayGamesManager::RequestServerAuthCode(noting<const std::string&>());
    EXPECT_THAT(takeAnswers(), ElementsAre(testing::AllOf(testing::Ne(code), testing::Ne(""))));
    EXPECT_EQ(PlayGamesManager::UserId(), user);

    PlayGamesManager::SignInSilently(noting<bool>());
    PlayGamesManager::SignOut();
    PlayGamesManager::SignInSilently(noting<bool>());
    EXPECT_THAT(takeAnswers(), ElementsAre("false", "false"));
    EXPECT_EQ(PlayGamesManager::UserId(), "");
}

TEST_F(PhoneServices, PostAPhotoOnlyWithThePermission) {
    const Image photo = Image::filled(2, 2, Color::red);
    FacebookManager::Login({}, nullptr);
    FacebookManager::PostPhoto(photo, noting<const std::string&>());
    FacebookManager::Login({FacebookManager::Permission::Publish_Actions}, nullptr);
    FacebookManager::PostPhoto(photo, noting<const std::string&>());
    EXPECT_THAT(takeAnswers(), ElementsAre("not permitted", ""));
    EXPECT_EQ(listFiles(Device::sharedFolder()).size(), 1);

    FacebookManager::Logout();
    EXPECT_EQ(FacebookManager::AccessToken(), "");
}

TEST_F(PhoneServices, OffAndroidGrantAtOnceAndHaveThePlainVersion) {
    Device::facts().appVersion = "2.5.1";
    StandIns::setOutcome(PhoneService::permission, ServiceOutcome::refusal);
    PermissionBridge::Instance()->Request("storage", noting<bool>());
    EXPECT_THAT(answers, ElementsAre("true"));
    EXPECT_EQ(ServerInterface::Version(), "1.0.0");
    EXPECT_EQ(&FullScreenBridge::Create()->object(), &PermissionBridge::Instance()->object());

    Device::facts().platform = "Android";
    EXPECT_EQ(ServerInterface::Version(), "2.5.1");
}

TEST_F(PhoneServices, PostNothingWhenSharingDoesntSucceed) {
    FacebookManager::Login({FacebookManager::Permission::Publish_Actions}, nullptr);
    for (const char* outcome : {"refusal", "failure", "silence"}) {
        play(concat("device sharing ", outcome));
        FacebookManager::PostPhoto(Image::filled(2, 2, Color::red), noting<const std::string&>());
    }
    EXPECT_THAT(takeAnswers(), ElementsAre("cancel", "failed", "timeout"));
    EXPECT_THAT(listFiles(Device::sharedFolder()), IsEmpty());
}

TEST_F(PhoneServices, SendEveryAnalyticsEventThatHasAToken) {
    for (const int level : {10, 11, 10}) Analytics::SendTeamPowerLevel(level);
    Analytics::SendRevenue("", 1, "USD", "a");
    Analytics::SendRevenue("gems", 0.99, "USD", "b");
    EXPECT_THAT(logged, ElementsAre("Analytics: k9tagr", "Analytics: k9tagr", "Analytics: gems 0.99 USD b"));
}

} // namespace
