#include "engine/assets/Folders.h"
#include "engine/assets/Preferences.h"
#include "engine/core/Base64.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/player/money/PlayerStore.h"
#include "game/model/store/Store.h"
#include "game/net/CUIWebService.h"
#include "game/platform/billing/AndroidStoreManger.h"
#include "game/platform/billing/GooglePlayIAB.h"
#include "game/platform/billing/HamiMarket.h"
#include "game/platform/billing/TWMStoreIAP.h"
#include "game/session/ServerClock.h"
#include "tests/game/ui/screens/store/StoreTest.h"

namespace {

class PurchaseSafety : public StoreTest {
protected:
    static constexpr int startingGems = 100, firstPurchase = 120;

    /// Leaves of the billing only what is on the disk, and logs in again.
    void killAndLogIn() {
        for (const Ref<Component>& daemon :
             List<Ref<Component>>{Purchases::Instance(), AndroidStoreManger::Instance(), GooglePlayIAB::Instance(),
                                  HamiMarket::Instance(), TWMStoreIAP::Instance()})
            daemon->destroy();
        frame();
        frame(StandIns::patienceSeconds + 1);
        Preferences::open(Folders::data + "/preferences.json");
        StandIns::setOutcome(PhoneService::purchase, ServiceOutcome::success);
        setSwitch(VersionControl::Test_ReplyOrder, false);
        windows.CloseAllConnects();
        begin({});
    }
    void expectPaidOnce() {
        EXPECT_EQ(player.Gem(), startingGems + firstPurchase);
        EXPECT_EQ(The<PlayerVip>().VIPExp(), 60);
        EXPECT_EQ(PendingReceipts(IAPType::IAP).NextPending(), 0);
        expectInStepWithLedger();
    }
    static ValueMap googleReceipt(const PracticeOrder& order, Value item) {
        const ValueMap record{{"orderId", order.id}, {"productId", order.productId}};
        return {
            {"store", "googleplay"}, {"code", toBase64(toJson(record))}, {"sign", order.signature()}, {"giftid", item}};
    }
};

class PurchaseInEachStore : public PurchaseSafety, public testing::WithParamInterface<Platforms> {
protected:
    PurchaseInEachStore() {
        payThrough(GetParam());
        openStore();
    }
};

INSTANTIATE_TEST_SUITE_P(Stores, PurchaseInEachStore,
                         testing::Values(Platforms::GooglePlay, Platforms::Hami, Platforms::TWM),
                         [](const auto& store) { return std::string(PlatformName(store.param)); });

TEST_P(PurchaseInEachStore, SurvivesAKillBeforeTheStoreHasAnswered) {
    StandIns::setOutcome(PhoneService::purchase, ServiceOutcome::silence);
    pay(sixtyGems);
    killAndLogIn();
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Nobody took the message")));
    EXPECT_EQ(player.Gem(), startingGems);
    openStore();
    expectPaidOnce();
}

TEST_P(PurchaseInEachStore, SurvivesAKillBeforeTheReceiptIsSentAndLogsNoneOfIt) {
    setSwitch(VersionControl::Test_ReplyOrder);
    pay(sixtyGems);
    const CJsonValue receipt(PendingReceipts(IAPType::IAP).GetIAPData(1));
    EXPECT_THAT(server.requests("store/verify"), IsEmpty());
    killAndLogIn();
    openStore();
    expectPaidOnce();

    const std::string logs = join(logged, "\n") + toJson(server.requests());
    const char* proof = GetParam() == Platforms::GooglePlay ? "sign"
                        : GetParam() == Platforms::Hami     ? "authReceipt"
                                                            : "trans_id";
    EXPECT_THAT(logs, testing::Not(HasSubstr(receipt.Get(proof, ""))));
}

TEST_P(PurchaseInEachStore, PaysNothingWhenCancelledOrFailedAndCanBeTriedAgain) {
    for (const char* leaving : {"tap PurchaseSheet/CancelButton", "key back"}) {
        tap(sixtyGems);
        tap("Btn_OK");
        play(leaving);
        rest();
        EXPECT_THAT(dialogTexts(), ElementsAre(text("UI61057"))) << leaving;
        confirm();
    }
    StandIns::setOutcome(PhoneService::purchase, ServiceOutcome::failure);
    pay(sixtyGems);
    confirm();

    StandIns::setOutcome(PhoneService::purchase, ServiceOutcome::success);
    StandIns::setDelay(PhoneService::purchase, 5);
    pay(sixtyGems);
    enterLobby();
    runFor(5);
    rest();
    expectPaidOnce();
}

TEST_F(PurchaseSafety, AKillAfterTheServerHasPaidDoesNotPayAgain) {
    openStore();
    setSwitch(VersionControl::Test_ReplyOrder);
    pay(sixtyGems);
    ValueMap receipt = CJsonValue(PendingReceipts(IAPType::IAP).GetIAPData(1)).GetMap();
    receipt["giftid"] = 211;
    EXPECT_EQ(server.ask("store/verify", receipt)["success"], true);
    server.kill();
    server.restart();
    killAndLogIn();
    openStore();
    EXPECT_FALSE(isShown("ItemRewardDialog"));
    expectPaidOnce();
}

TEST_F(PurchaseSafety, RecordsThatWereAskedForBeforeAPurchaseDontHideIt) {
    openStore();
    setSwitch(VersionControl::Test_ReplyOrder);
    pay(sixtyGems);
    killAndLogIn();

    for (const char* order : {"refuse store/verify", "pass store/getFTRP", "stall store/getFTRP"}) server.order(order);
    const int loads = server.requests("store/getFTRP").size();
    CUIManager::ShowWindowByType(UIWindowType::Store);
    constexpr float patienceSeconds = 120;
    ASSERT_TRUE(runUntil([&] { return server.requests("store/getFTRP").size() == loads + 2; }, patienceSeconds));
    ASSERT_EQ(server.requests("store/verify").size(), 1);
    Purchases::Instance()->SendPending();
    ASSERT_TRUE(runUntil([] { return The<PlayerVip>().VIPExp() == 60; }, patienceSeconds));
    server.order("release");
    rest();
    expectPaidOnce();
}

TEST_F(PurchaseSafety, AReceiptOutlastsEveryMishapOfTheServer) {
    openStore();
    server.order("refuse store/verify");
    pay(sixtyGems);
    confirm();
    EXPECT_THAT(dialogTexts(), ElementsAre(text("StoreReceiptWaits")));
    for (const char* mishap : {"rubbish store/verify", "answer store/verify {}"}) {
        server.order(mishap);
        enterLobby();
        openStore();
        EXPECT_EQ(PendingReceipts(IAPType::IAP).NextPending(), 1) << mishap;
    }
    server.order("cut store/verify");
    enterLobby();
    openStore();
    if (!dialogTexts().empty()) confirm();
    rest();
    expectPaidOnce();
}

TEST_F(PurchaseSafety, AStoreThatStaysSilentGivesUpAndHandsTheOrderOverAtTheNextTry) {
    openStore();
    StandIns::setOutcome(PhoneService::purchase, ServiceOutcome::silence);
    pay(sixtyGems);
    frame(StandIns::patienceSeconds);
    confirm();
    tap(sixtyGems);
    tap("Btn_OK");
    EXPECT_FALSE(isShown("PurchaseSheet"));
    rest();
    expectPaidOnce();
}

TEST_F(PurchaseSafety, ForgedMisdirectedAndRepeatedReceiptsPayNothing) {
    const PracticeOrder order{"order", "dawnbrand.gems.99"};
    ValueMap forged = googleReceipt({"order", "dawnbrand.gems.9999"}, 215);
    forged["sign"] = order.signature();
    const ValueMap turnedDown[]{forged,
                                googleReceipt(order, 215),
                                googleReceipt(order, 1),
                                googleReceipt({"order", ""}, 1),
                                {{"store", "googleplay"}, {"code", "?"}, {"giftid", 211}},
                                {{"store", "applestore"}, {"code", forged["code"]}, {"giftid", 215}},
                                {{"store", "twm"},
                                 {"trans_id", "order:" + order.signature()},
                                 {"productID", "dawnbrand.gems.9999"},
                                 {"giftid", 615}},
                                {{"store", "cht"},
                                 {"trans_id", "order"},
                                 {"authReceipt", "x.dawnbrand.gems.99:0"},
                                 {"productID", order.productId},
                                 {"giftid", 311}}};
    for (const ValueMap& receipt : turnedDown)
        EXPECT_EQ(server.ask("store/verify", receipt)["success"], false) << toJson(receipt);

    EXPECT_EQ(server.ask("store/verify", googleReceipt(order, 211))["success"], true);
    logIn("another-device");
    EXPECT_EQ(server.ask("store/verify", googleReceipt(order, 211))["success"], false);
}

TEST_F(PurchaseSafety, AFreshReceiptThatIsTurnedDownIsReported) {
    openStore();
    server.order(R"(answer store/verify {"success": false})");
    pay(sixtyGems);
    EXPECT_THAT(dialogTexts(), ElementsAre(text("StoreReceiptTurnedDown")));
}

TEST_F(PurchaseSafety, ARefusedReceiptDoesNotHoldBackTheNext) {
    const PendingReceipts slots(IAPType::IAP);
    for (const char* order : {"first", "second"})
        slots.SeveIapData(toJson(googleReceipt({order, "dawnbrand.gems.99"}, 211)), 211);
    server.order("refuse store/verify");
    openStore();
    confirm();
    rest();
    EXPECT_EQ(player.Gem(), startingGems + firstPurchase);
    EXPECT_EQ(slots.NextPending(), 1);
}

TEST_F(PurchaseSafety, NineWaitingReceiptsStopPurchasesUntilOneIsOldAndAreAllSent) {
    const PendingReceipts slots(IAPType::IAP);
    for (int i = 0; i < PendingReceipts::slotCount; ++i) {
        ValueMap receipt = googleReceipt({concat("order", i), "dawnbrand.gems.99"}, 211);
        EXPECT_TRUE(slots.SeveIapData(toJson(receipt), 211));
    }
    Purchases::Instance()->Buy(Store(211));
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI180005")));
    confirm();

    // Whatever the date, some of these cross the end of a month.
    for (int day = 1; day <= 31; ++day) {
        for (int slot = 1; slot <= PendingReceipts::slotCount; ++slot) slots.SeveIapData(slots.GetIAPData(slot), 211);
        Clocks::skip(3 * 86400);
        EXPECT_EQ(slots.SlotForNext(), 0) << ServerClock::ServerTime().format();
        Clocks::skip(86400);
        EXPECT_EQ(slots.SlotForNext(), 1) << ServerClock::ServerTime().format();
    }
    Purchases::Instance()->SendPending();
    settle();
    EXPECT_EQ(slots.NextPending(), 0);
    EXPECT_EQ(server.requests("store/verify").size(), 9);
}

} // namespace
