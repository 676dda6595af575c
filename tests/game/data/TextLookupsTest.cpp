/*
 * Checks the lookups that turn settings and text tables into numbers, names, colours and messages.
 * Each test sets the few rows or texts it needs, then asks for known and unknown keys. Absent
 * entries mostly give a default or an empty result, while unreadable ones are also logged, so
 * several tests look at the errors too.
 */
#include "game/data/rows/DragonSoul.h"
#include "game/foundation/time/DateTime.h"
#include "game/session/Platforms.h"
#include "tests/support/GameTest.h"

namespace {

class Settings : public GameTest {};
class TextLookups : public GameTest {};

TEST_F(Settings, AreReadAsNumbersAndLists) {
    setSetting("Count", " 12");
    setSetting("Rate", "1.5");
    setSetting("Costs", R"([10, "20", 4000000000])");
    EXPECT_EQ(data.GetSettingInt("Count"), 12);
    EXPECT_EQ(data.GetSettingFloat("Rate"), 1.5f);
    EXPECT_EQ(data.GetSettingInt("Missing", 7), 7);
    // Numbers and quoted numbers may be mixed in a list, and 4000000000 fits unsigned but not int.
    EXPECT_THAT(data.GetSettingList<unsigned>("Costs"), ElementsAre(10, 20, 4'000'000'000));
    EXPECT_THAT(data.GetSettingList("Missing"), IsEmpty());
    EXPECT_THAT(takeErrors(), IsEmpty());

    // An unreadable value gives the default like a missing one, but is logged. One element too
    // large for int empties the whole Costs list, and Count is a number, not a list.
    EXPECT_EQ(data.GetSettingInt("Rate", 7), 7);
    EXPECT_THAT(data.GetSettingList("Costs"), IsEmpty());
    EXPECT_THAT(data.GetSettingList("Count"), IsEmpty());
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Rate"), HasSubstr("Costs"), HasSubstr("Count")));
}

TEST_F(Settings, SwitchOffWhatTheServerHasNotSent) {
    EXPECT_FALSE(data.IsLoadVersionTable());
    // Zero and blank mean that no switch is needed, so they are enabled before the server has sent
    // anything.
    EXPECT_TRUE(data.IsVersionEnable(0) && data.IsVersionEnable("") && data.IsVersionEnable("0"));
    EXPECT_FALSE(data.IsVersionEnable(VersionControl::Gacha));
    setSwitch(VersionControl::Gacha);
    EXPECT_TRUE(data.IsVersionEnable("10001"));
    // A name that is not a number counts as off and is reported.
    EXPECT_FALSE(data.IsVersionEnable("soon"));
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("soon")));
}

TEST_F(TextLookups, ChooseTheLanguage) {
    setTable(data.mLanguageSetting, "A,B,Language\nen,\"\",en-US\nzh,TW,zh-TW");
    EXPECT_EQ(data.GetLanguageMapping("zh", "TW"), "zh-TW");
    // No row exists for this pair, so the language is en-US.
    EXPECT_EQ(data.GetLanguageMapping("zh", "SG"), "en-US");

    setTable(data.mLanguageProfile, "ID,Label,Sprite\nen-US,English,flag");
    std::string label, sprite;
    EXPECT_TRUE(data.GetLanguageProfile("en-US", label, sprite));
    EXPECT_EQ(label + sprite, "Englishflag");
    EXPECT_FALSE(data.GetLanguageProfile("de", label, sprite));
    // The failed lookup blanks the outputs, which still held the English profile.
    EXPECT_EQ(label + sprite, "");

    setTexts({});
    // The current language wins over the order in the text; if it is absent, another known one is
    // taken. Plain text, a JSON array and an object with no known language come back unchanged.
    EXPECT_EQ(data.GetLanguageString(R"({"zh-TW": "你好", "en-US": "Hello"})"), "Hello");
    EXPECT_EQ(data.GetLanguageString(R"({"zh-TW": "你好"})"), "你好");
    for (const char* plain : {"Hello", "[1]", R"({"ja": "x"})"}) EXPECT_EQ(data.GetLanguageString(plain), plain);
}

// True means refused. Without the table even a comma passes; with it, blank names, spaces, commas,
// quotes and names containing a banned word are refused. Case matters, so "Admin" passes.
TEST_F(TextLookups, RefuseBannedNames) {
    data.mBanTextName.Reset();
    EXPECT_FALSE(data.checkBanTextName("a,b"));
    data.mBanTextName.SetTextAsset("\"admin\",\"1\"");
    for (const char* name : {"", "a b", "theadmin", "a,b", "a\"b"}) EXPECT_TRUE(data.checkBanTextName(name)) << name;
    EXPECT_FALSE(data.checkBanTextName("Admin"));
}

// The rows are not in order of length, yet "badness" must be masked before "bad", or "***ness"
// would remain. Stars count characters, not bytes: the two Chinese characters give two. Blank
// entries must not mask the spaces.
TEST_F(TextLookups, MaskLongerWordsFirst) {
    setTable(data.mBanTextTalk, "Length,BanText\n2,坏蛋\n3,bad\n7,badness\n1,\" \"\n1,\"\"");
    EXPECT_EQ(data.CheckBanText("badness is bad, bad 坏蛋"), "******* is ***, *** **");
    EXPECT_EQ(data.CheckBanText("坏蛋"), "**");
}

TEST_F(TextLookups, ColourRanks) {
    // The colour changes at ranks 2, 4, 7 and 12, and rank 0 shares gold with 12.
    for (const auto& [rank, name] : {std::pair{0, "gold"},
                                     {1, "white"},
                                     {2, "green"},
                                     {3, "green"},
                                     {4, "blue"},
                                     {6, "blue"},
                                     {7, "purple"},
                                     {11, "purple"},
                                     {12, "gold"}})
        EXPECT_EQ(data.GetHeroRankColorString(rank), name) << rank;
    for (const auto& [rank, name] : {std::pair{0, ""}, {1, "white"}, {6, "red"}, {7, ""}})
        EXPECT_EQ(data.GetItemRankColorString(rank), name);
    EXPECT_EQ(data.GetColorString("gold"), "[FFCC22]");
    EXPECT_EQ(data.GetColorString(""), "[000000]");
    EXPECT_EQ(data.GetColor("blue"), Color::fromBytes(0, 187, 255));
}

TEST_F(TextLookups, NameAttributes) {
    setTexts(
        {{"UI80057", "Healing: "}, {"UI80064", "Heal bonus："}, {"UI262034", "Power:"}, {"IT_CR_Attr", "Toughness"}});
    EXPECT_EQ(data.GetAttrType("MP"), ItemAttribute::AP_Penetrate);
    EXPECT_EQ(data.GetAttrType("Mana"), ItemAttribute::MP);
    EXPECT_EQ(data.GetAttrType("mp"), ItemAttribute::None);
    EXPECT_EQ(data.ChangeAttributetoText("BH"), "Healing");
    EXPECT_EQ(data.ChangeItemAttributetoText(ItemAttribute::Buff_Heal), "Heal bonus");
    EXPECT_EQ(data.ChangeAttributetoShortText("ADDPower"), "Power:");
    EXPECT_EQ(data.ChangeAttributetoText("ADDPower") + data.ChangeItemAttributetoShortText(ItemAttribute::None) +
                  data.ChangeItemAttributetoText(ItemAttribute::AS),
              "");
    EXPECT_EQ(data.ItemAttrToString(ItemAttribute::CR), "Toughness");
    EXPECT_EQ(data.ItemAttrToString(ItemAttribute::Max), "????");
}

TEST_F(TextLookups, MakeUpNamesFromTwoParts) {
    setTable(data.mSystemNameTable, "ID,Content\n1,Ash\n1,Oak\n2,ford");
    Dictionary<std::string, bool> names;
    // If both beginnings are equally likely, 30 draws miss one of them about once in 537 million
    // runs.
    for (int i = 0; i < 30; ++i) names[data.GetSystemName()] = true;
    EXPECT_THAT(names.keys(), testing::UnorderedElementsAre("Ashford", "Oakford"));
}

TEST_F(TextLookups, GiveSubtitlesSoulsAndCodes) {
    setTable(data.mSubtitle, "Movie,ContentID,StartTime,EndTime\nintro,A,0,1.5\nintro,B,2,3");
    EXPECT_EQ(data.GetVideoSubtitle("intro")[1],
              (TableContent{{"StartTime", "2"}, {"EndTime", "3"}, {"ContentID", "B"}}));

    setTable(data.mDragonSoulLevelTable, "ID,LevelID,LevelNameID\n4,100101,LN");
    setTexts({{"LN", "The Gate"}});
    EXPECT_EQ(DragonSoulData(4).m_sLevelName, "The Gate");
    // No row has this id, so the object keeps its zero id.
    EXPECT_EQ(DragonSoulData(5).m_iID, 0);

    EXPECT_THAT(data.PaymentToString({Platforms::TWM, Platforms::GooglePlay, Platforms::UC}),
                ElementsAre("5000674", "5000672", "5000671"));
    // The result is in UTC: 1700000000 is 22:13:20 there, and one second is added.
    EXPECT_EQ(data.JustTimestampToDatetime(1'700'000'001).format(), "2023-11-14 22:13:21");
}

} // namespace
