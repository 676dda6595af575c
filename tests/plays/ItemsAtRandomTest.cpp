#include "tests/support/items/ItemScreenTest.h"

namespace {

/// Taps at random through the bag, the workshop, the relics and the chess board, while the server refuses and replies
/// get lost.
class ItemsAtRandom : public ItemScreenTest, public testing::WithParamInterface<int> {
protected:
    void openSomeScreen() {
        constexpr std::array paths{"BackPack/UIBackpack", "UIMelting",     "GrowingStamp/UIGrowingStamp",
                                   "Relic/UIRelic",       "Relic/UIRelic", "ChessBoard/UIChessBoard"};
        const int choice = random.range(0, static_cast<int>(paths.size()) + 2);
        if (choice < std::ssize(paths))
            windows.ShowWindow(concat("UILocal/Prefabs/", paths[choice]), ShowWindowParam::eMask);
        else if (choice == std::ssize(paths)) openEquipment();
        else dress(random.range(0, Hero::PartType::Count));
    }

    /// Buttons with words are tapped more often than cells, of which there are so many.
    void tapSomething() {
        List<Ref<Control>> controls;
        for (const Ref<Control>& control : windows.LastWindow()->object().allBelow<Control>()) {
            if (control->object().name == "CloseButton" || !control->touchArea()->isEnabled()) continue;
            controls.append(List<Ref<Control>>(control->object().find("Label") ? 5 : 1, control));
        }
        const Ref<Widget> face = controls.empty() ? nullptr : random.pick(controls)->object().getBelow<Widget>();
        if (!face) return back();
        const Vec2 middle = face->screenCenter();
        const std::string tap = concat("tap ", std::clamp(truncateToInt(middle.x), 0, 959), " ",
                                       std::clamp(truncateToInt(640 - middle.y), 0, 639));
        play(random.range(0, 10) == 0 ? concat(tap, "\n", tap) : tap);
    }

    /// Potions are left out: their report comes after the deed, so its refusal ends the session.
    void arrangeMishap() {
        constexpr std::array mishaps{"refuse", "cut", "cut", "fail"};
        constexpr std::array paths{"hero/*",          "relic/*",          "item/*",
                                   "stamp/*",         "chess_board/*",    "player/useitem",
                                   "player/sellitem", "player/sellitems", "player/combineitem"};
        server.order(concat(random.pick(mishaps), " ", random.pick(paths)));
    }

    bool isInAnotherFeature() const {
        const std::string path = windows.LastPath();
        return std::ranges::none_of(
            std::array{"BackPack", "Relic", "Ench", "ench", "Melting", "Stamp", "ItemChoose", "Chess"},
            [&path](const char* part) { return path.find(part) != std::string::npos; });
    }

    void move() {
        if (random.range(0, 12) == 0) arrangeMishap();
        if (!dialogTexts().empty()) confirmDialog();
        else if (windows.getWindowCount() == 0) openSomeScreen();
        else if (isInAnotherFeature() || random.range(0, 9) == 0) play("key back");
        else tapSomething();
        rest();
        runFor(random.range(0, 3) == 0 ? 3.f : 0.f);
    }

    /// Ordinary taps must lead out of whatever is open.
    void leaveEverything() {
        server.order("behave");
        for (int tries = 0; tries < 30 && windows.getWindowCount() > 0; ++tries) {
            if (dialogTexts().empty()) back();
            else confirmDialog();
            runFor(1);
        }
        rest();
        ASSERT_EQ(windows.LastPath(), "");
    }

    int kindsOfRequestDone() const {
        Dictionary<std::string, bool> kinds;
        for (const Value& request : server.requests())
            if (request["outcome"] == "done") kinds[request["action"].text()] = true;
        return kinds.size();
    }

    Random random{static_cast<std::uint64_t>(GetParam())};
};

TEST_P(ItemsAtRandom, FiveHundredMovesLeaveTheAccountEqualToTheLedger) {
    prepare({"veteran"});
    const int kindsOfTheLogin = kindsOfRequestDone();
    for (int round = 0; round < 5; ++round) {
        for (int moves = 0; moves < 100; ++moves) move();
        leaveEverything();
        expectInStepWithLedger();
    }
    EXPECT_GE(kindsOfRequestDone(), kindsOfTheLogin + 6) << "The taps have got somewhere.";
}

INSTANTIATE_TEST_SUITE_P(Seeds, ItemsAtRandom, testing::Values(1, 2, 3));

} // namespace
