/*
 * Checks how server text becomes what a window shows: ParseContent breaks a label into separate
 * objects with icons for currency words, and ParseUIContentTag fills placeholders from tags. The
 * layout tests share one path, in which parse builds a label and keeps its pieces, and rect and
 * lines then read positions back, so parse has to run before either. The tag tests only compare
 * strings.
 */
#include "game/foundation/text/WithoutMarkup.h"
#include "tests/game/ui/framework/SampleWindows.h"

namespace {

class RichContent : public SampleWindows {
protected:
    /// Lays the text out, and keeps the pieces.
    void parse(std::string_view settings, std::string_view text) {
        label = spawn(concat("Text\n  + Label fontSize=24 ", settings), camera)->get<Label>();
        label->setText(text);
        pieces = CUIManager::ParseContent(*label);
    }
    /// The pieces' texts, with "*" for an icon and "/" where a line ends.
    std::string lines() const {
        std::string all;
        for (int i = 0; i < pieces.size(); ++i) {
            // y grows upwards, so a new line shows as a drop of the centre. 12 is half the font
            // size of 24; a smaller offset between text and an icon in one row is no line break.
            if (i > 0 && rect(i).center().y < rect(i - 1).center().y - 12) all += "/";
            all += pieces[i]->get<Label>() ? pieces[i]->get<Label>()->text() : "*";
        }
        return all;
    }
    Rect rect(int piece) const { return pieces[piece]->get<Widget>()->rectIn(*camera); }

    Ref<Label> label;
    List<Ref<SceneObject>> pieces;
};

TEST_F(RichContent, IsCentredAsThePivotAsks) {
    parse("width=300", "a\nb");
    EXPECT_EQ(label->text(), "");
    ASSERT_EQ(pieces.size(), 2);
    // Two lines are 24 + 28 = 52 high, so the top is at 26 and the first centre at 14. The second
    // lies at -14, which puts the block evenly around the pivot.
    EXPECT_THAT(pieces[0]->localPosition(), IsWithin(Vec3{0, 26 - 12, 0}, 1));
    EXPECT_THAT(pieces[1]->localPosition(), IsWithin(Vec3{0, 26 - 12 - 28, 0}, 1));
}

TEST_F(RichContent, IconsStandForCurrenciesAndNothingOverlaps) {
    for (const char* pivot : {"topLeft", "left", "top", "center"}) {
        parse(concat("width=600 pivot=", pivot), "Pay 5 Gems and 7 Gems?");
        ASSERT_EQ(lines(), "Pay 5 * and 7 *?") << pivot;
        EXPECT_EQ(rect(1).size(), (Vec2{24, 24}));
        for (int i = 1; i < pieces.size(); ++i) EXPECT_NEAR(rect(i).min().x, rect(i - 1).max().x, 2) << pivot;
    }

    windows.ShowDialog("", "", "Exchange", "Give 20 Gems\nfor 10000 Coins?", {})->get<WindowDialog>()->ParseContent();
    rest();
    screenshot("DialogRichText");
}

TEST_F(RichContent, WrapsAtAnyCharacter) {
    parse("", "");
    // Rounded up so that four digits fit and a fifth doesn't. The empty parse above only provides
    // a label to measure with.
    const std::string fourWide = concat("width=", std::ceil(label->measure("0000").x));
    // An icon wraps like a single character: it doesn't fit after 000 and takes the last 0 along
    // to the next line. At width 2 nothing fits, yet each line still gets one piece.
    const std::tuple<std::string, const char*, const char*> cases[] = {{fourWide, "0000", "0000"},
                                                                       {fourWide, "00000", "0000/0"},
                                                                       {fourWide, "000Gems0", "000/*0"},
                                                                       {"width=50", "一二三", "一二/三"},
                                                                       {"width=2", "abGems", "a/b/*"}};
    for (const auto& [width, text, expected] : cases) {
        parse(width, text);
        EXPECT_EQ(lines(), expected);
    }
}

using ServerTags = WindowTest;

TEST_F(ServerTags, AreExpanded) {
    const std::string level = Translations::text(data.mLevelTable.GetValue(100101, "LevelNameID", ""));
    // The <$...> tag is replaced where it stands; the others are cut out and fill their
    // placeholder wherever it occurs. Names lose their markup while the message keeps its own, and
    // a tag that isn't closed stays as text.
    const std::pair<const char*, std::string> cases[] = {
        {"<$LS7><~3> rank %rank, %rank", "OK rank 3, 3"},
        {"<#Player7><@Dawn><*hi>%playername of %guildname: %string", "Player7 of Dawn: hi"},
        {"<^100101>%level", level},
        {"a > b <#Al>%playername", "a > b Al"},
        {"[00FF00]%playername[-] of %guildname<#[b]Al[i]><@[-]>",
         concat("[00FF00]", WithoutMarkup("[b]Al[i]"), "[-] of ", WithoutMarkup("[-]"))},
        {"<#Al %playername", "<#Al %playername"},
        {"<#<$>%playername", "<#%playername"},
        {"<#><~1>[%playername%rank]", "[1]"}};
    for (const auto& [text, expected] : cases) EXPECT_EQ(CUIManager::ParseUIContentTag(text), expected);
}

} // namespace
