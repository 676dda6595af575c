/*
 * A seeded run of random play tests whether the client and the server's account stay equal when
 * replies go astray. Each turn draws a move and a luck, places the matching order on the server,
 * makes the move, and closes the windows that it leaves, which also sends lost requests again. The
 * balances are compared after each turn. At the end the server's request log is counted and set
 * against the tally of moves that should have taken effect. The fixture holds the luck's random
 * source, while the moves come from a generator with a seed of its own.
 */
#include "tests/game/model/player/RandomGrowth.h"

#include "engine/scene/World.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/player/money/PlayerWallet.h"
#include "game/ui/framework/CUIManager.h"
#include "tests/support/AccountTest.h"
#include "tests/support/WindowTest.h"

namespace {

/// Any other must pass too, unless it happens to leave out an action.
constexpr int growthSeed = 1;

enum class Luck { none, refused, rubbish, cutOff, serverError, offline };

class GrowthAtRandom : public WithWindows<AccountTest> {
protected:
    /// Three moves in ten go wrong on their way.
    Luck drawLuck(const RandomGrowth::Move& move) {
        // Nine entries against thirty lots give the three in ten: a lot of 4 is a cut reply, and a
        // lot of 9 or more leaves the move alone.
        constexpr std::array mishaps{Luck::refused, Luck::refused,     Luck::refused, Luck::rubbish, Luck::cutOff,
                                     Luck::cutOff,  Luck::serverError, Luck::offline, Luck::cutOff};
        const int lot = fate.range(0, 30);
        const Luck luck = lot < std::ssize(mishaps) ? mishaps[lot] : Luck::none;
        // A cut reply takes the place of a refusal here, so the session survives and the move
        // still counts as one that must be done. For such moves seven of the nine mishaps become
        // cuts.
        return move.isShownFirst && isDeclined(luck) ? Luck::cutOff : luck;
    }
    static bool isDeclined(Luck luck) { return luck == Luck::refused || luck == Luck::rubbish; }

    // The order has to be placed before the move, so that the move's own request meets it. The
    // connection is restored before the windows are closed, because confirming the dialog sends
    // the request again.
    void make(const RandomGrowth::Move& move, Luck luck) {
        if (luck == Luck::refused) server.order("refuse " + move.action);
        if (luck == Luck::rubbish) server.order("rubbish " + move.action);
        if (luck == Luck::cutOff) server.order("cut " + move.action);
        if (luck == Luck::serverError) server.order("fail " + move.action);
        if (luck == Luck::offline) server.order("offline");
        move.make();
        settle();
        if (luck == Luck::offline) server.order("online");
        closeWindows();
    }

    /// Confirms every dialog, which sends again what was lost.
    void closeWindows() {
        // Closing one window can bring up another, so the list is read afresh on each pass.
        // Dialogs go first, since they may hold a request that is waiting to be sent again.
        while (!World::all<CUIWindow>().empty()) {
            frame(CUIWindow::tweenSeconds);
            if (!dialogTexts().empty()) confirmDialog();
            else if (const auto open = World::all<CUIWindow>(); !open.empty()) open.back()->OnClose();
            settle();
        }
    }

    /// Checked after every move, since a later reply that carries a balance would hide a wrong one.
    void expectGoodsInStep() {
        // One snapshot serves the whole comparison. A stack that the ledger doesn't know counts as
        // 0 there, so it fails unless the client's amount is 0 as well.
        const Value ledger = server.ledger();
        EXPECT_EQ(ledger["money"]["coin"], player.Coin());
        EXPECT_EQ(ledger["money"]["dust"], The<PlayerWallet>().Dust());
        EXPECT_EQ(ledger["money"]["gem"], player.GemRecharge());
        EXPECT_EQ(ledger["money"]["gemfree"], player.GemFree());
        for (const auto& [id, stack] : The<PlayerBag>().itembag)
            EXPECT_EQ(stack->Amount, ledger["bag"][id].toInteger().value_or(0)) << id;
    }

    Value heroPowers() const {
        ValueMap powers;
        for (const Ref<Hero>& hero : player.Heros->GetActiveHeroLists())
            powers[concat(hero->m_iHeroID)] = ValueList{hero->Power(), hero->GetOtherAddPower()};
        return powers;
    }

    Random fate = Random(growthSeed);
};

TEST_F(GrowthAtRandom, ClientStaysInStepWithTheLedger) {
    constexpr int moveCount = 500, actionCount = 33;
    prepare(RandomGrowth::riches());
    const int requestsBefore = server.requests().size();
    RandomGrowth growth(growthSeed + 1000);

    Dictionary<std::string, int> meantByAction;
    int declined = 0;
    for (int number = 1; number <= moveCount && !HasFailure(); ++number) {
        const RandomGrowth::Move move = growth.draw();
        const Luck luck = drawLuck(move);
        SCOPED_TRACE(concat("move ", number, ": ", move.action, ", luck ", static_cast<int>(luck)));
        make(move, luck);
        expectGoodsInStep();
        // A declined move must leave no trace on the server, so it is kept out of the tally by
        // action. A cut, failed or offline one is expected to get through in the end and is
        // counted as meant.
        ++(isDeclined(luck) ? declined : meantByAction[move.action]);
        if (number % 10 == 0) server.skip(fate.range(0, 400));
    }

    // The server has done every move that wasn't made to fail, under one request id however often it was sent.
    Dictionary<std::string, int> doneByAction;
    Dictionary<std::string, bool> doneIds;
    int repeated = 0;
    const ValueList requests = server.requests();
    // Requests from the preparation are left out, as no drawn move accounts for them. A request id
    // adds 1 the first time it is done and 0 after that.
    for (const Value& request : std::span(requests).subspan(requestsBefore)) {
        const Value outcome = request["outcome"];
        if (outcome == "done") doneByAction[request["action"].text()] += doneIds.tryAdd(request["qid"].text(), true);
        else if (outcome == "repeated") ++repeated;
        else EXPECT_EQ(outcome, "skipped") << toJson(request);
    }
    EXPECT_EQ(toValue(doneByAction), toValue(meantByAction));
    EXPECT_EQ(meantByAction.size(), actionCount);
    // Four of thirty lots are declined, about 67 in 500 moves, and fewer in practice because moves
    // that are shown first are never declined. The bounds catch a run in which the mishaps hardly
    // happened.
    EXPECT_THAT(declined, testing::AllOf(testing::Gt(25), testing::Lt(100)));
    EXPECT_GT(repeated, 25);

    // The powers are taken before the last comparison with the ledger and must read the same after
    // it.
    const Value powers = heroPowers();
    expectInStepWithLedger();
    EXPECT_EQ(heroPowers(), powers);
}

} // namespace
