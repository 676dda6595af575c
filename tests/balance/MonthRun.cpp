/*
 * Plays an account day by day and prints what each day has brought. A day starts with a copy of
 * the ledger, goes on with battles won by requests to the server, and spends the proceeds. Then
 * the client logs in, runs the evening's script, and its view of the account goes into the report
 * beside the ledger's gains. Last, the clock skips to the next day. All teams draw on one account,
 * and only the first of them fights.
 */
#include "engine/core/Files.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/quests/QuestRecord.h"
#include "game/rules/ShopRules.h"
#include "tests/balance/BalanceOrder.h"
#include "tests/balance/Pastimes.h"

namespace {

/// A new player's first weeks, an hour a day, in the populated world with all its events; tools/month starts it.
/// Battles are won past the game. Each evening the game collects what they have earned, and compares its account with
/// the ledger.
class Month : public LobbyTest {
protected:
    // Only the first team is told to live by the clock, since the other three just spend.
    Month() {
        for (const char* order : {"taught", "populate", "calendar on"}) server.order(order);
        logIn("month");
        careful.liveByTheClock();
    }

    void playADay(int day) {
        const Value morning = server.ledger();
        const int seconds = playAnHour();
        spend();
        // The hour was played without the client, which has to load the account again before the
        // script and the report read it.
        logIn("month");
        enterLobby();
        play(concat("do ", programFolder(), "/../../tests/scripts/month/evening.play"));
        report(day, seconds, morning);
        // An hour of 3600 seconds leaves 82800 to skip, as the battles have already moved the
        // clock by their own length.
        server.skip(secondsPerDay - seconds);
    }

    /// First what is new, then a go at each mode in turn, and then the story's last level again. Answers the seconds.
    int playAnHour() {
        constexpr int hour = 3600, storyType = 10, secondsPerBattle = 90;
        int seconds = 0;
        // Only for the story's battles: Pastimes::play() moves the clock itself, so its seconds
        // are merely added.
        const auto fought = [&] {
            server.skip(secondsPerBattle);
            seconds += secondsPerBattle;
        };
        while (seconds < hour && careful.win(careful.nextOfTheStory())) fought(), careful.spend();
        // Goes round the modes until a whole round adds no time. The -1 lets the first round start
        // at 0 seconds; if that round brings 100, the next compares 100 with 0 and runs, and if it
        // adds nothing, 100 meets 100 and the loop ends. A mode with three goes a day is passed
        // over from the fourth round on.
        for (int go = 1, before = -1; seconds != std::exchange(before, seconds); ++go)
            for (const Pastimes::Pastime& pastime : Pastimes::all)
                if (seconds < hour && go <= pastime.goesADay && pastimes.play(pastime)) seconds += pastime.seconds;
        while (seconds < hour && careful.winLastOf(storyType)) fought();
        // May be more than the hour, since a battle begun within it is finished.
        return seconds;
    }

    void spend() {
        // Read once, so the chests and the number of wishes go by what was there before any
        // spending. Requests that the server refuses are passed over.
        const Value ledger = server.ledger();
        for (const char* chest : {"540001", "540003"})
            if (const Value& amount = ledger["bag"][chest]; !amount.isNone())
                careful.ask("player/useitem", {{"item_id", chest}, {"item_amount", amount}});
        for (CarefulPlayer& team : teams)
            if (!team.ownedMembers().empty()) team.spend();
        careful.ask("guild/joinguild", {{"guild", 1002}});
        for (std::int64_t wish = ledger["money"]["gemfree"].integer() / data.GetSettingInt("GachaGemTen"); wish > 0;
             --wish)
            careful.ask("gacha/usegemgacha", {{"count", 10}, {"state", "Normal"}});
        for (int shop = ShopIds::general; shop <= ShopIds::gacha; ++shop)
            if (shop != ShopIds::lottery) buyWhatIsAffordable(shop);
        for (int stamp = 0; stamp < 4; ++stamp) careful.ask("stamp/upgradeStamp", {{"BuildID", stamp}});
    }

    // The shelf comes as JSON text inside the answer and is parsed again. Slots count from 1, as
    // in amount1 and itemID1; one with no amount left is skipped, and the server decides whether
    // the rest can be paid.
    void buyWhatIsAffordable(int shop) {
        const Value shelf = *parseJson(server.ask("shop/getShop", {{"shop_id", shop}})["shop"].text());
        for (int slot = 1; slot <= shopSlots; ++slot)
            if (const Value& amount = shelf[concat("amount", slot)]; amount.toInteger().value_or(0) > 0)
                careful.ask("shop/buyitem",
                            {{"shop_id", shop}, {"itemid", shelf[concat("itemID", slot)]}, {"amount", amount}});
    }

    void report(int day, int seconds, const Value& morning) {
        const Value evening = server.ledger();
        // Counts new entries only, so a stage won again adds nothing.
        const auto gain = [&](std::string_view part) {
            return evening[part].map().size() - morning[part].map().size();
        };
        int power = 0, closedForGood = 0, closedToday = 0, openQuests = 0;
        for (const int heroID : careful.ownedMembers()) power += player.Heros->GetHero(heroID)->Power();
        for (const Ref<Quest>& quest : player.questrecord->GetQuestLists())
            if (!quest->IsQuestClose()) ++openQuests;
            else ++(quest->m_QuestData->m_iResetType == QuestData::normal ? closedForGood : closedToday);
        // Quests that never reset stay closed, so only their increase counts: 12 closed after 9
        // the evening before add 3.
        closedToday += closedForGood - std::exchange(closedBefore, closedForGood);

        printRow("day", {{"day", day},
                         {"minutes", seconds / 60},
                         {"level", player.Level()},
                         {"power", power},
                         {"money", evening["money"]},
                         {"stages", gain("stages")},
                         {"heroes", gain("heroes")},
                         {"quests", closedToday},
                         {"open", openQuests},
                         {"next", careful.nextOfTheStory()}});
        // These come after the row and don't end the test, so the days after a failed one are
        // still played and printed.
        EXPECT_GT(closedToday, 0) << "Nothing was won.";
        EXPECT_GT(openQuests, 0) << "Nothing is left to do.";
    }

    static constexpr int secondsPerDay = 86400;
    const Value order = balanceOrder();
    /// The first fights, and the others have what it leaves.
    std::array<CarefulPlayer, 4> teams{
        CarefulPlayer(server, {10101, 10201, 10301}), CarefulPlayer(server, {10401, 10501, 10601}),
        CarefulPlayer(server, {10701, 10801, 10901}), CarefulPlayer(server, {11001, 11101, 11201})};
    // A reference, not a copy, so what is set on it holds for the team in the array. It must be
    // declared after the teams and before the pastimes.
    CarefulPlayer& careful = teams[0];
    Pastimes pastimes{server, careful};
    int closedBefore = 0;
};

// All days run in one fixture, so account, clock and closedBefore carry over.
TEST_F(Month, EachDayBringsSomethingAndLeavesSomething) {
    for (int day = 1; day <= order["days"].integer(); ++day) playADay(day);
}

} // namespace
