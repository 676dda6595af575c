/*
 * Sets up accounts for which one lesson each is due, and plays that lesson as a player would.
 * Starting over takes a new device name, logs in, sends the entry's orders to the server and logs
 * in again, so the game meets the account as the orders left it. The second login also cuts the
 * guide's list down to the lesson under test. From there `obey` makes one tap at a time, and the
 * other steps are loops around it. The server's request log outlives a change of player, so a
 * running total separates one player's deeds from the next.
 */
#include "tests/support/tutorial/TownLessonTest.h"

#include "game/ui/screens/tutorial/NewGuideButton.h"

namespace {

/// A player of that level, who has cleared the first stages of the story.
List<std::string> pupil(int level, int clears, List<std::string> orders = {}) {
    constexpr int firstStage = 100101;
    orders.add(concat("set profile.level ", level));
    // The stages are consecutive from the first one: 2 clears give 100101 and 100102, and 0 clears
    // add no stage at all. These orders follow those passed in, so they are carried out last.
    for (int stage = firstStage; stage < firstStage + clears; ++stage)
        orders.add(concat("set stages.", stage, R"( {"Clear":1,"Rank":2})"));
    return orders;
}

} // namespace

std::vector<TownLesson> townLessons() {
    const std::string lyra = "give 700002", seraphine = "give 700003", borin = "give 700004";
    const char* fight = "hero/setherogroup";
    return {
        {"Welcome", 1, pupil(1, 0)},
        {"EastGate", 7, pupil(1, 0), fight},
        {"FirstQuest", 2, pupil(2, 1), "quest/finishquest"},
        {"Gear", 8, pupil(2, 1, {"give 11100101"}), "hero/equippart"},
        {"LootedGear", 8, pupil(2, 1, {"give 111001010000000000"}), "hero/equippart"},
        {"BarleyRoad", 3, pupil(2, 1, {lyra}), fight},
        {"CoinWish", NewGuide::FirstDraw, pupil(3, 2), "gacha/usenormalgacha"},
        {"Skill", 4, pupil(3, 2, {"set heroes.10101.level 3"}), "hero/skilllevelup"},
        {"Chapel", 5, pupil(3, 2), fight},
        {"Rank", NewGuide::OpensAllButtons,
         pupil(3, 3, {"give 211001", "give 212001", "give 213001", "give 214001", "give 215001", "give 216001"}),
         "hero/rankup"},
        {"GemWish", NewGuide::GemDraw, pupil(3, 3), "gacha/usegemgacha"},
        {"Ford", 6, pupil(3, 3, {lyra, seraphine}), fight},
        {"SignIn", NewGuide::SignIn, pupil(4, 4), "player/givedailygift"},
        {"Newcomer", NewGuide::NewcomerGift, pupil(4, 4), "player/givenewguidegift"},
        {"Pack", NewGuide::GiftPack, pupil(4, 4, {"calendar on"})},
        {"Shop", NewGuide::Shop, pupil(4, 4, {"give 520001"}), "shop/buynewguideitem"},
        {"Forge", 21, pupil(5, 6, {borin})},
        {"FirstPurchase", 104, pupil(6, 8)},
        {"LevelGift", 105, pupil(6, 8, {"calendar on"})},
        {"Skins", 34, pupil(7, 8)},
        {"Caves", 22, pupil(8, 8, {"activity 4 0 11 3"})},
        {"Arena", 23, pupil(9, 8)},
        {"Siege", 24, pupil(10, 8)},
        {"Furnace", 25, pupil(11, 8, {borin})},
        {"Talents", 37, pupil(10, 8, {R"(set quests.1302 {"progress": "[-1,-1,-1]"})"})},
        {"Guild", 26, pupil(12, 8)},
        {"Wings", 35, pupil(13, 8, {"give 2 300"})},
        {"Expedition", 27, pupil(14, 8)},
        {"Bonds", 36, pupil(16, 8, {lyra})},
        {"Stair", 28, pupil(18, 8)},
        {"Relics", 29, pupil(19, 8)},
        {"WorldBoss", 30, pupil(20, 8)},
        {"Chess", 38, pupil(22, 8, {"give 1 5000"})},
        {"Formations", 31, pupil(23, 8)},
        {"Mines", 32, pupil(24, 8)},
        {"Wars", 33, pupil(30, 8)},
    };
}

void TownLessonTest::startOver() {
    // Counted up before the logins, because `device` builds its name from it: the first player is
    // "pupil-1".
    ++pupils;
    server.order("behave");
    server.order("always refuse fighting/enterinstance");
    // `deeds` has already subtracted the old total, so adding its result yields the new one. After
    // 2 deeds by the first player and 1 by the second, it goes from 0 to 2 and then to 3.
    earlierDeeds += deeds();
    guide.Pause();
    logIn(device());
    for (const std::string& order : GetParam().orders) server.order(order);
    logInAgain();
    EXPECT_EQ(guide.GetCurTypeID(), GetParam().id);
}

// The device name stays the same here, so the same player returns.
void TownLessonTest::logInAgain() {
    guide.Pause();
    logIn(device());
    // Must happen before the lobby is entered, or another lesson could start there.
    guide.m_listType.removeIf([](const NewGuide::NewGuideType& type) { return type.m_iID != GetParam().id; });
    guide.LoadCheckPoint({});
    settle();
    enterLobby();
}

// Makes at most one tap, on the first lead in the list that is shown. The buttons of dialogs come
// before the finger, so an open dialog is dealt with first.
bool TownLessonTest::obey() {
    runFor(0.3f);
    for (const char* lead : {"WindowDialog/OKBtn", "ItemRewardDialog/OKBtn", "_confirm_Btn",
                             "UILevelGiftCN/CloseButton", "UIGifts/CloseButton", "Fingertip"})
        if (isShown(lead)) return tap(lead), true;
    return false;
}

// Just the calls that tapped something count, as `obey` yields 1 or 0. If the second of four calls
// finds nothing to tap, the four use up 3 taps.
bool TownLessonTest::goOnFor(int taps) {
    while (taps > 0 && guide.GetCurTypeID() != 0) taps -= obey();
    return guide.GetCurTypeID() != 0;
}

void TownLessonTest::obeyToTheEnd() {
    constexpr double patienceSeconds = 60;
    for (const double end = Clocks::real() + patienceSeconds; guide.GetCurTypeID() != 0; obey())
        if (Clocks::real() > end) {
            screenshot(concat("stuck-", GetParam().name));
            throw Fault(concat("The lesson is stuck in ", windows.LastPath()));
        }
}

void TownLessonTest::closeWindows() {
    // One that is given until its stage is won would start again at once.
    guide.IsPause = true;
    // What `obey` can't close is left by going back. After 30 tries this returns even if something
    // is still open, which is why `expectFreedom` checks the window count first.
    for (int tries = 0; tries < 30 && (windows.getWindowCount() > 0 || !dialogTexts().empty()); ++tries)
        if (!obey()) back();
}

void TownLessonTest::expectFreedom() {
    closeWindows();
    EXPECT_EQ(windows.getWindowCount(), 0) << windows.LastPath();
    for (const Ref<NewGuideButton>& button : World::all<NewGuideButton>())
        EXPECT_FALSE(button->IsLock()) << button->object().path();
    EXPECT_TRUE(shownObject("DungeonBtn")->get<NewGuideButton>()->IsReachable());
}

int TownLessonTest::deeds() {
    if (!GetParam().request) return 0;
    ValueList done = server.requests(GetParam().request);
    // Requests with another outcome, such as refused ones, don't count as deeds.
    done.removeIf([](const Value& entry) { return entry["outcome"].text() != "done"; });
    return done.size() - earlierDeeds;
}
