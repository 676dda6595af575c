/*
 * Tests that preferences outlast restarts, damage, failed saves and kills, and that resources are
 * found, shared and released as they should be. Calling Preferences::open again on the same file
 * stands for a restart, since it replaces what is in memory with what was saved. The resource
 * tests mount a source in memory over the fixture's files.
 */
#include "engine/assets/Preferences.h"
#include "engine/assets/Folders.h"
#include "tests/support/EngineTest.h"

#include <csignal>
#include <filesystem>
#include <sys/wait.h>

namespace {

class PreferencesTest : public EngineTest {
protected:
    const std::string file = Folders::data + "/preferences.json";
};

TEST_F(PreferencesTest, SurviveARestart) {
    Preferences::setInteger("level", -7);
    Preferences::setNumber("volume", 0.1f);
    Preferences::setText("name", "黎明\n");
    Preferences::setText("old", "x");
    Preferences::remove("old");
    // Pausing saves. What is set after it stays in memory only, and is lost at the next open.
    FrameLoop::setPaused(true);
    Preferences::setInteger("unsaved", 1);

    Preferences::open(file);
    EXPECT_EQ(Preferences::integer("level"), -7);
    EXPECT_EQ(Preferences::number("volume"), 0.1f);
    EXPECT_EQ(Preferences::text("name"), "黎明\n");
    // The stored value is a text, so the fallback is returned.
    EXPECT_EQ(Preferences::integer("name", 5), 5);
    EXPECT_FALSE(Preferences::has("old") || Preferences::has("unsaved"));
}

TEST_F(PreferencesTest, AreThePlayersAloneAndNoDraftOfAKilledGameStays) {
    namespace fs = std::filesystem;
    // A draft's name carries the id of the thread that writes it. This one is alive, so its draft
    // must stay; 99999999 lies above the ids that Linux gives out, so the other draft belongs to
    // nobody.
    const std::string inUse = concat("bundles/Items/1.", gettid(), ".draft");
    for (const std::string& draft : {inUse, std::string("bundles/Items/2.99999999.draft")})
        ASSERT_TRUE(writeFile(Folders::data + "/" + draft, ""));
    fs::permissions(Folders::data, fs::perms::all);

    claimFolder(Folders::data);
    EXPECT_THAT(listFiles(Folders::data), ElementsAre(inUse));
    Preferences::open(file);
    Preferences::setText("device", "a guest's only key");
    Preferences::save();
    EXPECT_EQ(fs::status(Folders::data).permissions(), fs::perms::owner_all);
    // No copying is under way after open, so the copy is complete when its permissions are read.
    Preferences::open(file);
    for (const std::string& kept : {file, file + ".copy"})
        EXPECT_EQ(fs::status(kept).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(PreferencesTest, ABrokenFileIsReportedAndSetAside) {
    // There was no save before, hence no copy to fall back on: the preferences start empty and the
    // broken file is kept under another name.
    ASSERT_TRUE(writeFile(file, "{\"level\": 7, "));
    Preferences::open(file);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("preferences.json are broken")));
    EXPECT_FALSE(Preferences::has("level"));
    EXPECT_TRUE(fileExists(file + ".broken"));
}

TEST_F(PreferencesTest, TheCopyOfTheLastSaveTakesTheDamagedFilesPlace) {
    Preferences::setText("device", "a guest's only key");
    Preferences::save();
    // An empty file, one cut off in the middle, and valid JSON that isn't an object.
    for (const char* damaged : {"", "{\"device\": \"a gu", "[]"}) {
        // Lets the copy of the last save finish first; otherwise it could be made from the damaged
        // file.
        Preferences::open(file);
        ASSERT_TRUE(writeFile(file, damaged));
        Preferences::open(file);
        EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("come from their copy")));
        EXPECT_EQ(Preferences::text("device"), "a guest's only key");
        // Writes a whole file again, so that the next round starts from a good one.
        Preferences::save();
    }
    Preferences::open(file);
    EXPECT_EQ(Preferences::text("device"), "a guest's only key");
}

TEST_F(PreferencesTest, AFailedSaveIsNoSuccess) {
    // A file at the folder's path keeps the folder from being created, so the save must fail and
    // say so.
    ASSERT_TRUE(writeFile(Folders::data, "a file where the folder should be"));
    Preferences::setInteger("level", 1);
    EXPECT_FALSE(Preferences::save());
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("can't be saved")));
    ASSERT_TRUE(removePath(Folders::data));
    EXPECT_TRUE(Preferences::save() && fileExists(file));
}

TEST_F(PreferencesTest, AKillDuringASaveLeavesTheOldOrTheNew) {
    const auto saveRound = [](int round) {
        // Both keys get the same 5,000 letters, which change with the round. A cut or mixed file
        // shows as a wrong size or as two values that differ.
        for (const char* key : {"first", "last"}) Preferences::setText(key, std::string(5000, 'a' + round % 26));
        Preferences::save();
    };
    // Gives the first kill a complete older state to fall back to.
    saveRound(0);
    Preferences::open(file); // no copy runs while the process is doubled
    for (int attempt = 1; attempt <= 25; ++attempt) {
        // The child saves without end and never leaves this loop, so it can't run on into the rest
        // of the tests.
        const pid_t saver = fork();
        if (saver == 0)
            for (int round = 1;; ++round) saveRound(round);
        // From 3.7 ms at the first attempt to 20.5 ms at the last, so that the kills strike at
        // different points of a save.
        usleep(3000 + attempt * 700);
        kill(saver, SIGKILL);
        // The child must be gone before its file is opened, or it might still be writing.
        waitpid(saver, nullptr, 0);

        Preferences::open(file);
        ASSERT_EQ(Preferences::text("first").size(), 5000u);
        ASSERT_EQ(Preferences::text("first"), Preferences::text("last"));
    }
}

class ResourcesTest : public EngineTest {};

TEST_F(ResourcesTest, LaterSourcesWinAndAssetsAreSharedWhileInUse) {
    addFile("Notes/Hello.txt", "built in");
    const auto patch = make<MemorySource>();
    // Resources are asked for without their extension, so a .json can take the place of a .txt.
    patch->files["Notes/Hello.json"] = "patched";
    Resources::mount(patch);
    EXPECT_EQ(Resources::load<TextAsset>("Notes/Hello")->text, "patched");
    Resources::unmount(patch);

    Ref<TextAsset> hello = Resources::load<TextAsset>("Notes/Hello");
    EXPECT_EQ(hello->name, "Hello");
    // The asset in use keeps its old text, and loading gives the same object. Only when the last
    // reference is dropped and unused assets are unloaded is the file read again.
    addFile("Notes/Hello.txt", "changed");
    Resources::unloadUnused();
    EXPECT_EQ(Resources::load<TextAsset>("Notes/Hello"), hello);
    hello = nullptr;
    Resources::unloadUnused();
    EXPECT_EQ(Resources::load<TextAsset>("Notes/Hello")->text, "changed");
}

TEST_F(ResourcesTest, WhatIsMissingIsNamedOnce) {
    EXPECT_FALSE(Resources::find<TextAsset>("Quiet"));
    EXPECT_FALSE(Resources::load<TextAsset>("Lost") || Resources::load<TextAsset>("Lost"));
    // A path that leads out of the root yields nothing, and adds no error to the single one
    // expected below.
    EXPECT_FALSE(Resources::read("../CMakeLists.txt"));
    EXPECT_THAT(takeErrors(), ElementsAre("There is no TextAsset \"Lost\"."));
}

} // namespace
