#pragma once
#include "engine/device/store/StorePlugins.h"
#include "game/model/store/Purchases.h"
#include "game/session/Main.h"
#include "tests/support/Dialogs.h"
#include "tests/support/LobbyTest.h"

/// A player in the lobby, whose build pays through Google Play.
class StoreTest : public LobbyTest {
protected:
    // The cards of the gem store
    static constexpr const char *monthCard = "UIBlock_Store0", *weeklyDeal = "UIBlock_Store1",
                                *sixtyGems = "UIBlock_Store2";

    ~StoreTest() override {
        for (const PhoneService service : {PhoneService::purchase, PhoneService::storeQuery}) {
            StandIns::setOutcome(service, ServiceOutcome::success);
            StandIns::setDelay(service, 0);
        }
        PracticeStore::isInstalled = true;
        HamiPlugin::readiness = HamiPlugin::ready;
    }

    void payThrough(Platforms platform) {
        Configuration& build = const_cast<Configuration&>(Main::Instance()->Config());
        build.Platform = platform;
        build.Operator = Operators::Orvella;
        Purchases::Instance()->Connect();
        rest();
    }
    void begin(const List<std::string>& orders) {
        prepare(orders);
        enterLobby();
    }
    void openStore() {
        CUIManager::ShowWindowByType(UIWindowType::Store);
        rest();
        rest();
    }
    /// Takes a card through its confirmation and the purchase sheet.
    void pay(std::string_view card) {
        tap(card);
        tap("Btn_OK");
        tap("PayButton");
        rest();
    }
    /// The same, and closes the rewards.
    void buy(std::string_view card) {
        pay(card);
        ASSERT_TRUE(isShown("ItemRewardDialog")) << card;
        back();
        if (isShown("vipup")) runFor(3);
    }
    static std::string text(std::string_view key) { return Translations::text(key); }
};
