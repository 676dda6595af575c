#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "tests/support/WindowTest.h"

namespace {

class NothingMissing : public WindowTest {};

TEST_F(NothingMissing, AnUnknownTextKeyIsAnError) {
    EXPECT_EQ(Translations::textOrItself("Plain words"), "Plain words");
    EXPECT_EQ(Translations::text("UI999999999"), "UI999999999");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("UI999999999")));
}

TEST_F(NothingMissing, AMistypedColumnIsAnError) {
    GUtTableKey1<int> prices("prices");
    prices.SetTextAsset("Table: 1\nDimension: 1, 1, 2\nRawData:\nID,Coins\n1,50\n");
    EXPECT_EQ(prices.Row(1).GetOptional("Coins", 7), 50);
    EXPECT_EQ(prices.Row(1).GetOptional("Gems", 7), 7);
    EXPECT_EQ(prices.Row(1).Get("Coin", 7), 7);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr(R"(no column "Coin")")));
}

TEST_F(NothingMissing, EveryScreenThatHasATemplateIsPluggedIn) {
    EXPECT_THAT(ScreenLink::Unplugged(), IsEmpty());

    const FilledScreen<int> forgotten{"UILocal/Prefabs/InputDialog"};
    EXPECT_THAT(ScreenLink::Unplugged(), ElementsAre(forgotten.path));
}

} // namespace
