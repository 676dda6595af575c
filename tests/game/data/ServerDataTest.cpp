/*
 * Runs the loaders that talk to the server against a local test server. One half asks for the
 * feature switches and checks how answers merge and what depends on them. The other downloads
 * pictures and follows their cached copies, which live as files in the data folder and as an index
 * in the preferences. Requests finish during settle(), so results are read after it.
 */
#include "engine/assets/Folders.h"
#include "engine/assets/Preferences.h"
#include "engine/render/Texture.h"
#include "game/foundation/Completion.h"
#include "game/session/ServerClock.h"
#include "tests/support/ServerTest.h"

namespace {

class FeatureSwitches : public ServerTest {
protected:
    /// How the loader reported.
    std::string ask(std::string_view mishap) {
        // Stays in place if neither callback runs, so a lost answer differs from a failed one.
        outcome = "nothing";
        server.order(mishap);
        data.GetVersionList(Completion({nullptr, [this] { outcome = "done"; }},
                                       {nullptr, [this](const std::string&) { outcome = "failed"; }}));
        settle();
        return outcome;
    }

    std::string outcome;
};

// 1, "1" and true switch a feature on, while 2 and null leave it off. The key "x" is dropped
// because it is no number. The second answer changes 6 alone and keeps the rest, and an unreadable
// one changes nothing.
TEST_F(FeatureSwitches, AddUpOverTheAnswers) {
    server.logIn();
    EXPECT_EQ(ask(R"(answer table/versionlist {"1":1,"2":"1","3":true,"4":2,"5":null,"6":1,"x":1})"), "done");
    EXPECT_EQ(ask(R"(answer table/versionlist {"6":0})"), "done");
    EXPECT_EQ(data.m_VersionDict,
              (Dictionary<int, bool>{{1, true}, {2, true}, {3, true}, {4, false}, {5, false}, {6, false}}));

    EXPECT_EQ(ask("rubbish table/versionlist"), "failed");
    takeErrors();
    EXPECT_TRUE(data.IsVersionEnable(1));
}

TEST_F(FeatureSwitches, DecideWhichLevelsAreListedAsSourcesOfAnItem) {
    setTable(data.mItemTable, "ID,Item_DropInfo\n1,0");
    setTable(data.mLevelGroupTable, "ID,Type\n1001,10");
    setTable(data.mLevelTable, "ID,LevelTime,Version\n100101,0,30001\n100102,0,0");
    setTable(data.mLevelDrop, "ID,BOSSDropID\n100101,1\n100102,1");
    setTable(data.mDropTable, "ID,Drop_ItemID\n1,1");
    data.MakeAssociation();

    server.logIn();
    // The switch arrives after MakeAssociation, yet level 100101, which depends on it, must be
    // listed: the association may not freeze the switches of its time.
    ask(R"(answer table/versionlist {"30001":1})");
    EXPECT_THAT(data.GetDropPlaceByItem(1), ElementsAre(100101, 100102));
}

class WebPictures : public ServerTest {
protected:
    void publish(std::string_view path, int width) {
        server.addFile(path, Image::filled(width, 1, Color::red).encodePng());
    }
    /// The width of the picture that arrives; 0 for none.
    int widthOf(std::string_view path) {
        // -1 would show that the callback never ran, as 0 already means that no picture came.
        int width = -1;
        CommonData::LoadWebTexture(concat(server.url(), "/", path), expiry, {nullptr, [&width](Ref<Texture> picture) {
                                                                                 width = picture ? picture->width() : 0;
                                                                             }});
        settle();
        return width;
    }
    static List<std::string> cachedFiles() {
        List<std::string> files = listFiles(Folders::data);
        files.removeIf([](const std::string& file) { return !file.ends_with(".png"); });
        return files;
    }

    static constexpr std::int64_t expirySeconds = 1'900'000'000;
    const DateTime expiry = CommonData::JustTimestampToDatetime(expirySeconds);
};

TEST_F(WebPictures, StayCachedUntilALoginAfterTheirExpiry) {
    publish("banner.png", 2);
    EXPECT_EQ(widthOf("banner.png"), 2);
    // The new width tells a fresh download (3) from the cached copy (2).
    publish("banner.png", 3);

    // A clock exactly at the expiry still keeps the picture; one second more, below, drops it.
    ServerClock::SetServerTime(expirySeconds, expirySeconds - 3600);
    CommonData::loadLocalTextureData();
    EXPECT_EQ(widthOf("banner.png"), 2);

    ServerClock::SetServerTime(expirySeconds + 1, expirySeconds - 3599);
    // Being past the expiry is not enough: the old copy is served until loadLocalTextureData runs.
    EXPECT_EQ(widthOf("banner.png"), 2);
    int calls = 0;
    CommonData::loadLocalTextureData({nullptr, [&calls] { ++calls; }});
    EXPECT_EQ(calls, 1);
    EXPECT_THAT(cachedFiles(), IsEmpty());
    EXPECT_EQ(Preferences::text("LocalTexture"), "{}");
    EXPECT_EQ(widthOf("banner.png"), 3);
}

// Dropping the slash from "a/b.png" would give both pictures the same file name.
TEST_F(WebPictures, NeverShareAFileAndComeAgainWhenItIsGone) {
    publish("a/b.png", 2);
    publish("ab.png", 3);
    EXPECT_EQ(widthOf("a/b.png"), 2);
    EXPECT_EQ(widthOf("ab.png"), 3);
    ASSERT_EQ(cachedFiles().size(), 2);

    // The index still lists both pictures while their files are gone, so the loader has to notice
    // and download again.
    for (const std::string& file : cachedFiles()) EXPECT_TRUE(removePath(Folders::data + "/" + file));
    publish("ab.png", 4);
    EXPECT_EQ(widthOf("ab.png"), 4);
}

// The name ends in .png but the content is HTML: the callback gets no picture, and no index entry
// is written.
TEST_F(WebPictures, ThatAreNoPicturesAreNotKept) {
    server.addFile("page.png", "<html>");
    EXPECT_EQ(widthOf("page.png"), 0);
    takeErrors();
    CommonData::loadLocalTextureData();
    EXPECT_FALSE(Preferences::has("LocalTexture"));
}

} // namespace
