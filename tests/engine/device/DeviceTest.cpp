#include "engine/device/Device.h"

#include "engine/assets/Folders.h"
#include "engine/device/Desktop.h"
#include "engine/device/Notifications.h"
#include "engine/device/SecretStore.h"
#include "tests/support/FakeDesktop.h"

#include <thread>

namespace {

using FakeDesktop = WithFakeDesktop<EngineTest>;

TEST_F(FakeDesktop, ShowsANotificationAtItsTime) {
    Notifications::plan({1, Clocks::device() + 1, "Game", "Replaced"});
    Notifications::plan({2, Clocks::device() + 1, "Game", "Cancelled"});
    Notifications::plan({1, Clocks::device() + 60, "Game", "$(id) is text"});
    Notifications::cancel(2);
    Clocks::skip(59);
    frame();
    EXPECT_THAT(logged, IsEmpty());
    runFor(2);
    EXPECT_THAT(logged, ElementsAre("Notification: Game: $(id) is text"));
    EXPECT_EQ(awaitCalls(), "-- Game $(id) is text\n");
}

TEST_F(FakeDesktop, ShowsANotificationAfterTheGameHasEndedUnlessItStartsAgain) {
    addTool("date", "cat now");
    addTool("sleep", "/bin/sleep 0.02");
    ASSERT_TRUE(writeFile(tools + "/now", "50"));
    Notifications::plan({1, 100, "Game", "Of the first run"});
    FrameLoop::shutDown();
    Notifications::cancelEarlierRun();
    Notifications::plan({2, 200, "Game", "Of the second run"});
    FrameLoop::shutDown();

    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_FALSE(fileExists(tools + "/calls"));
    ASSERT_TRUE(writeFile(tools + "/now", "200"));
    EXPECT_EQ(awaitCalls(), "-- Game Of the second run\n");
}

TEST_F(FakeDesktop, OpensOnlyWebAndStoreAddresses) {
    for (const char* address : {"file:///etc/passwd", "--help", "/bin/sh?http://", "http", "http://a\nb", ""})
        EXPECT_FALSE(Device::openUrl(address)) << address;
    EXPECT_TRUE(Device::openUrl(" HTTPS://example.org/?a=1&b=;ls "));
    EXPECT_EQ(awaitCalls(), "HTTPS://example.org/?a=1&b=;ls\n");
}

TEST_F(FakeDesktop, KeepsSecretsFromOneRunToTheNextWithoutShowingThem) {
    addSecretStore();
    EXPECT_TRUE(SecretStore::write("password", "open sesame"));
    FrameLoop::shutDown();
    EXPECT_EQ(SecretStore::read("password"), "open sesame");
    SecretStore::remove("password");
    FrameLoop::shutDown();
    EXPECT_EQ(SecretStore::read("password"), "");
    EXPECT_THAT(awaitCalls(), testing::Not(HasSubstr("sesame")));
}

TEST_F(FakeDesktop, WithoutASecretStoreSavesNothingAndSaysSo) {
    addTool("secret-tool", "exit 1");
    EXPECT_FALSE(SecretStore::write("password", "open sesame"));
    EXPECT_EQ(SecretStore::read("password"), "open sesame");
    FrameLoop::shutDown();
    EXPECT_EQ(SecretStore::read("password"), "");
    for (const std::string& file : listFiles(Folders::data))
        EXPECT_THAT(*readFile(concat(Folders::data, "/", file)), testing::Not(HasSubstr("sesame")));
}

TEST_F(FakeDesktop, AsksALockedSecretStoreOnlyOnce) {
    addTool("secret-tool", "echo $1 >> calls; exit 1");
    for (int look = 0; look < 3; ++look) EXPECT_EQ(SecretStore::read("password"), "");
    EXPECT_EQ(awaitCalls(), "lookup\n");
}

TEST_F(FakeDesktop, GivesUpOnProgramsThatAreMissingOrHang) {
    addTool("stuck", "exec /bin/sleep 30");
    EXPECT_THAT(Desktop::ask({"stuck"}, "", 0.1f).error(), HasSubstr("didn't answer"));
    EXPECT_FALSE(Desktop::ask({"no-such-helper"}, "input", 5));
}

TEST(DeviceFacts, ReadLanguageAndCountryFromALocalesName) {
    const std::pair<const char*, const char*> cases[] = {
        {"zh_CN.UTF-8", "zh/CN"}, {"de_DE@euro", "de/DE"}, {"ko", "ko/"},
        {"C.UTF-8", "en/"},       {"POSIX", "en/"},        {"", "en/"}};
    for (const auto& [name, expected] : cases) {
        engine::DeviceFacts facts;
        facts.readLocale(name);
        EXPECT_EQ(facts.language + "/" + facts.country, expected);
    }
}

} // namespace
