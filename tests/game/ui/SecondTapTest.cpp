#include "tests/support/social/SocialTest.h"

namespace {

class SecondTap : public SocialTest {
protected:
    static Rect placeOf(std::string_view name) { return shownObject(name)->get<Widget>()->screenRect(); }
};

// People double-click out of habit, and slowly enough for each click to count.
TEST_F(SecondTap, MeetsNothingThatCosts) {
    const struct {
        List<std::string> way; ///< taps from the lobby
        const char *first, *costly;
    } cases[] = {
        {{"InventoryBtn", "Btn_All", "Btn_FastSell"}, "UIItemOnFastSell/Btn_OK", "UIItemOnFastSell2/Btn_OK"},
        {{"HeroesBtn", "Hero10101"}, "UseItemButton", "FullLevelButton"},
        {{"HeroesBtn", "Hero10101"}, "UseItemButton", "OneLevelButton"},
        {{"GoddesBtn"}, "Stamp0/Folded/Advice", "Upgrade/Btn"},
        {{"Gems/Add", "GiftTab"}, "UIBlock_Gift1/Offer", "Btn_OK"},
        {{"GuildBtn", "_manager_Btn", "_main_UI/_manager_Btn", "Member2"}, "_manager_Kick_Btn", "WindowDialog/OKBtn"},
        {{"GuildBtn", "_manager_Btn", "_main_UI/_manager_Btn", "Member2"},
         "_manager_Creater_Btn",
         "WindowDialog/OKBtn"},
        {{"GuildBtn", "_manager_Btn", "_danger_Btn"}, "WindowDialog/OKBtn", "WindowDialog/OKBtn"},
    };
    become("Aurora", {"calendar on", "set profile.level 40", "guild 1002 0", "give 111001010000000000", "give 511001",
                      "give 560001"});
    for (const auto& [way, first, costly] : cases) {
        SCOPED_TRACE(first);
        for (const std::string& button : way) tap(button);
        const Rect finger = placeOf(first);
        tap(concat(truncateToInt(finger.center().x), ' ', truncateToInt(640 - finger.center().y)));
        EXPECT_FALSE(finger.overlaps(placeOf(costly)));
        backOutOfAll();
    }
}

} // namespace
