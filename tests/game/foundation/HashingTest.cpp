#include "engine/assets/Folders.h"
#include "game/foundation/text/FileSecurity.h"
#include "game/foundation/text/GUtJsSerializer.h"
#include "game/foundation/text/GUtMd5.h"
#include "game/foundation/text/RandomString.h"
#include "tests/support/EngineTest.h"

namespace {

class HashingTest : public EngineTest {
protected:
    const std::string file = Folders::data + "/note";
};

TEST_F(HashingTest, Md5AgreesWithItsStandard) {
    EXPECT_EQ(GLib::GUtMd5::GetMD5Hash({}), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(GLib::GUtMd5::GetMD5Hash("a"), "0cc175b9c0f1b6a831c399e269772661");

    Md5Digest digest;
    GLib::GUtMd5::GetMD5CheckSum("abcdef", 3, digest);
    EXPECT_EQ(digest, md5Of("abc"));
    EXPECT_THROW(GLib::GUtMd5::GetMD5CheckSum("abc", 4, digest), Fault);
}

TEST_F(HashingTest, AnEncipheredFileKeepsEveryCharacter) {
    EXPECT_EQ(*FileSecurity::DecryptTextFromFile(file, "8 bytes!"), "");
    for (const char* text : {"a longer text of café and 曙光", "12345678", ""}) {
        ASSERT_TRUE(FileSecurity::EncryptTextToFile(text, file, "8 bytes!"));
        EXPECT_EQ(*FileSecurity::DecryptTextFromFile(file, "8 bytes!"), text);
    }
}

TEST_F(HashingTest, AnEncipheredFileIsPlainDesAndNeedsItsKey) {
    ASSERT_TRUE(FileSecurity::EncryptTextToFile("two blocks", file, "8 bytes!"));
    EXPECT_EQ(GLib::GUtJsSerializer::ByteToHexString(*readFile(file)), "494AB02524FE424D1CDDC9EB87E5A590");

    EXPECT_FALSE(FileSecurity::DecryptTextFromFile(file, "otherkey"));
    EXPECT_THROW((void)FileSecurity::DecryptTextFromFile(file, "short"), Fault);
    ASSERT_TRUE(writeFile(file, "cut"));
    EXPECT_FALSE(FileSecurity::DecryptTextFromFile(file, "8 bytes!"));
}

TEST_F(HashingTest, ARandomTextIsNeverAnEmptyOne) {
    const RandomString sounds({"a", "", "b"});
    Dictionary<std::string, int> picks;
    for (int i = 0; i < 50; ++i) ++picks[sounds.Get()];

    EXPECT_THAT(picks.keys(), testing::UnorderedElementsAre("a", "b"));
    EXPECT_EQ(RandomString().Get(), "");
}

} // namespace
