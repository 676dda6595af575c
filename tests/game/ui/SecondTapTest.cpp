/*
 * Checks that a second tap on the same spot does not land on a button that costs something. Each
 * case walks from the lobby to a first button, notes the points where a finger could hit it, taps
 * it and then looks where the costly button has come up. None of the noted points may lie inside
 * that button. Backing out ends each case, because the next way starts from the lobby again.
 */
#include "tests/support/social/SocialTest.h"

namespace {

class SecondTap : public SocialTest {
protected:
    /// Where a tap reaches it, point by point: a button may be covered in part.
    static List<Vec2> pointsOn(const TouchArea& area) {
        // Probes the middle of each 8 by 8 cell: a button 20 wide is tried at 4 and 12 from its
        // left edge.
        constexpr float step = 8;
        const Rect place = area.screenRect();
        List<Vec2> points;
        for (float y = place.y + step / 2; y < place.max().y; y += step)
            for (float x = place.x + step / 2; x < place.max().x; x += step)
                if (TouchArea::at({x, y}) == &area) points.add({x, y});
        return points;
    }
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
        {{"GoddesBtn"}, "Stamp0/tweenBtn", "Upgrade/Btn"},
        {{"Gems/Add", "GiftTab"}, "UIBlock_Gift1", "Btn_OK"},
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
        // Must be taken before the tap, which may move or close the button.
        const List<Vec2> fingers = pointsOn(*shownObject(first)->get<TouchArea>());
        // With no points the check below would pass without testing anything.
        ASSERT_FALSE(fingers.empty());
        tap(first);
        const Rect danger = shownObject(costly)->get<TouchArea>()->screenRect();
        EXPECT_FALSE(fingers.findIf([&](Vec2 finger) { return danger.contains(finger); }));
        backOutOfAll();
    }
}

} // namespace
