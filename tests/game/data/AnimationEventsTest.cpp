/*
 * Exercises how animation event records are read from JSON and from a plain brace form, and how
 * they are looked up. ParseJson fills the parser's dictionary of takes; a take holds lists of
 * records, and GetBscFrameData reaches a record by take name and number, or by the clip event that
 * carries them. BscTable gathers several files into one such parser. Failures surface as return
 * values and logged errors, which takeErrors hands over and empties, so each check sees only the
 * new ones.
 */
#include "engine/animation/AnimationClip.h"
#include "engine/assets/Resources.h"
#include "game/data/bsc/BscTable.h"
#include "game/data/bsc/BscTextForm.h"
#include "tests/support/EngineTest.h"

namespace {

class AnimationEvents : public EngineTest {
protected:
    BscDataParser parser;
};

TEST_F(AnimationEvents, AreFoundByTakeListAndRecord) {
    // List names match in any case ("HIT", "flyitem"), but field names do not: "Frame" and "ip2"
    // are passed over, so Frame stays 0.3 and ip[1] stays unset.
    EXPECT_TRUE(parser.ParseJson(R"({"slash": {
        "Take": [{"SP1": "clip", "FP1": 1, "FP2": 0.5, "FP3": "2.5"}],
        "HIT": [{"frame": 0.1}, {"frame": 0.3, "IP1": 10, "IP16": "0", "FP10": 2.5, "SP1": "\"A\"", "SP2": "B", "Frame": 9, "ip2": 9}],
        "flyitem": [{"SP1": "A", "SP2": "B", "SP3": "C", "frame": "soon"}]}})",
                                 "file"));
    const BscFullData& take = *parser.mFullDataList.at("slash");
    EXPECT_EQ(take.TakeName(), "clip");
    EXPECT_THAT((List<float>{take.CustomPoseLength(), take.UsingTime(), take.LoopingTime()}),
                ElementsAre(1, 0.5f, 2.5f));
    EXPECT_EQ(take.mDataList[1].mDataType, BscDataType::Hit);

    // A record's number is its list's position times 1000 plus its place in the list, so list 1,
    // record 1 is 1001, and 2000 below is the first record of the third list.
    const Ref<BscFrameData> hit =
        parser.GetBscFrameData(ClipEvent(0.3f, "OnEventAttackPoint", "slash", BscDataParser::CreatIntParameter(1, 1)));
    EXPECT_EQ(hit, parser.GetBscFrameData("slash", 1001));
    EXPECT_THAT((List<float>{hit->Frame, hit->FP10}), ElementsAre(0.3f, 2.5f));
    EXPECT_EQ(hit->IP1, 10);
    EXPECT_EQ(hit->SP1 + hit->SP2, "AB");
    // A field given as zero differs from one left out: IP16 holds 0, while ip[1] is empty.
    EXPECT_EQ(hit->ip[15], 0);
    EXPECT_FALSE(hit->ip[1]);

    const Ref<BscFrameData> arrow = parser.GetBscFrameData("slash", 2000);
    // For this list SP1 and SP2 read swapped, while the sp array keeps the order of the file. The
    // frame "soon" is no number and leaves frame empty without failing the parse.
    EXPECT_EQ(arrow->SP1 + arrow->SP2 + arrow->SP3, "BAC");
    EXPECT_EQ(arrow->sp[0], "A");
    EXPECT_FALSE(arrow->frame);
}

TEST_F(AnimationEvents, ThatAreMissingGiveAnEmptyRecord) {
    parser.ParseJson(R"({"run": {"Take": "run"}})", "file");
    // The key is case-sensitive, and past the end, in an absent list or below zero the lookup
    // still returns a record to read from, logging one error a call.
    for (const auto& [key, index] : {std::pair{"Run", 0}, {"run", 1}, {"run", 1000}, {"run", -1}})
        EXPECT_EQ(parser.GetBscFrameData(key, index)->SP1, "");
    const List<std::string> errors = takeErrors();
    EXPECT_EQ(errors.size(), 4);
    EXPECT_EQ(errors.front(), "TakeName : Run is not exist .");
}

TEST_F(AnimationEvents, LoseOnlyTheTakeWithABadValue) {
    // The cases go one past the last IP, FP and SP field (16, 10 and 5), then through wrong value
    // types, wrong shapes and an unknown list name.
    for (const char* bad : {R"({"Hit": [{"IP17": 1}]})", R"({"Hit": [{"FP11": 1}]})", R"({"Hit": [{"SP6": ""}]})",
                            R"({"Hit": [{"IPx": 1}]})", R"({"Hit": [{"IP1": 1.5}]})", R"({"Hit": [{"FP1": null}]})",
                            R"({"Hit": [7]})", R"({"Hit": "x"})", R"({"Kick": []})", "[]"}) {
        // Without this, "before" and "after" would still be there from the previous round.
        parser.ClearAll();
        EXPECT_FALSE(parser.ParseJson(
            concat(R"({"before": {"Take": "a"}, "bad": )", bad, R"(, "after": {"Take": "b"}})"), "file"));
        EXPECT_THAT(parser.mFullDataList.keys(), ElementsAre("before", "after")) << bad;
        EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Parse Frame Data Error! File name:file (bad")));
    }
    EXPECT_FALSE(parser.ParseJson("{", "cut"));
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("cut is no JSON")));
}

TEST_F(AnimationEvents, KeepTheFirstTakeOfAKey) {
    addFile("One.json", R"({"run": {"Take": "first"}})");
    addFile("Two.json", R"({"run": {"Take": "second"}, "walk": {"Take": "walk"}})");
    BscTable table("takes");
    EXPECT_FALSE(table.ParseObject(Resources::load<TextAsset>("One")));
    // The result is true although "run" is refused as a duplicate, and "walk" from the same file
    // is still added.
    EXPECT_TRUE(table.ParseObject(spawn("Takes\n  + TextAssetCollector textCollects=[One Two]")));
    EXPECT_THAT(takeErrors(), ElementsAre("Duplicate bsc key: run FileName: Two"));
    EXPECT_EQ(table.BscData.mFullDataList.at("run")->TakeName(), "first");
    EXPECT_TRUE(table.BscData.mFullDataList.contains("walk"));
}

TEST_F(AnimationEvents, CanBeReadFromTheirPlainForm) {
    const std::u16string_view text = u"打{ {frame=0.3, IP1 = 10} , {SP1=\"a\"} }\r\n";
    int start = 0, end = 0;
    // Index 0 is the leading character, one UTF-16 unit, so the outer brace opens at 1; end is the
    // place of the brace that closes it.
    ASSERT_TRUE(BscTextForm::ParseFrameDataStartAndEndIndex_(text, 0, start, end));
    EXPECT_EQ(start, 1);
    EXPECT_TRUE(BscTextForm::HaveDataToParse_(text, end));
    // Only the line break is left after the closing brace, which does not count as data.
    EXPECT_FALSE(BscTextForm::HaveDataToParse_(text, end + 1));

    BscTextForm form;
    ASSERT_TRUE(form.ParseFrameDataStringToList_(text, start + 1, end - 1));
    for (const std::string& record : form.mTempFrameDataStringList) EXPECT_TRUE(form.ParseFrameData_(record));
    EXPECT_EQ(form.ParseFrameData_("{IP1=1=2}").error(), "Split error");
    EXPECT_FALSE(form.ParseFrameData_("{IP1=x}"));
    // The two failed records above have left nothing in the list.
    ASSERT_EQ(form.mTempData.mFrameDataList.size(), 2);
    EXPECT_EQ(form.mTempData.mFrameDataList[0]->IP1, 10);
    EXPECT_EQ(form.mTempData.mFrameDataList[1]->SP1, "a");
    EXPECT_FALSE(BscTextForm::ParseFrameDataStartAndEndIndex_(u"{{}", 0, start, end));
}

} // namespace
