#include "game/model/guild/GuildManager.h"
#include "game/model/heroes/Item.h"
#include "game/model/pvp/AramManger.h"
#include "game/net/CJsonValue.h"
#include "tests/support/FeatureTest.h"

namespace {

using To = UIWindowType;

class Routing : public FeatureTest {
protected:
    Routing() {
        for (int id = 10001; id < 10100; ++id) setSwitch(id);
        setSwitch(VersionControl::ReviewIgnore, false);
        player.level = 60;
    }
    /// Answers the path of the top window.
    std::string go(To type, int guide = 0) {
        windows.ShowWindowByType(type, noting("open"), guide);
        rest();
        return windows.LastPath();
    }
    void closeAll() {
        while (const Ref<CUIWindow> top = windows.LastWindow()) top->OnClose();
        rest();
    }
    void confirm() {
        confirmDialog();
        rest();
    }
};

TEST_F(Routing, EveryFeatureOpensOrTellsThePlayerWhyNot) {
    const List<To> silent{To::Combine, To::FreeGem, To::First7Login, To::ActivityQuest};
    for (int number = 1000; number <= 1053; ++number) {
        std::string answer = go(To{number});
        answer += takeAlert();
        EXPECT_TRUE(!answer.empty() || silent.contains(To{number})) << number;
        closeAll();
    }
    EXPECT_EQ(go(To{999}) + takeAlert(), "");
}

TEST_F(Routing, AScreenThatIsntBuiltIsNamedInTheLogAndAsksTheServerNothing) {
    ScreenLinks::Gacha.Plug(nullptr);
    EXPECT_EQ(go(To::Gacha), "");
    screenshot("NotAvailable");
    EXPECT_EQ(takeAlert(), text("UINotAvailable"));
    EXPECT_THAT(logged, testing::Contains(HasSubstr("Gacha/UIGacha is not available")));
    EXPECT_THAT(server.requests("gacha/checkdailyhero"), IsEmpty());
    EXPECT_EQ(takeNotes(), "");
}

TEST_F(Routing, ClosedFeaturesGiveTheirRefusal) {
    player.level = 8;
    setSwitch(VersionControl::Guild, false);
    setSwitch(VersionControl::Goddness, false);
    const struct {
        To type;
        int guide;
        std::string alert;
    } cases[] = {{To::Shop_Guild, 0, text("UI1012")},    {To::Shop_PVP, 0, "Opens at level 9."},
                 {To::Goddness, 0, "Opens at level 6."}, {To::Skin, 10201, "Opens at level 7."},
                 {To::Battle, 100105, text("UI80026")},  {To::Activity, 0, text("UI148063")},
                 {To::LevelGift, 0, text("UI230024")},   {To::HolyNight, 0, text("UI1013")}};
    for (const auto& closed : cases) {
        EXPECT_EQ(go(closed.type, closed.guide), "");
        EXPECT_EQ(takeAlert(), closed.alert);
    }
    go(To::Battle_Elite);
    EXPECT_THAT(takeAlert(), HasSubstr(text(data.mLevelTable.GetValue(100108, "LevelNameID", ""))));
    player.level = 60;
    go(To::AramGuild);
    EXPECT_EQ(takeAlert(), text("UI20722"));
    go(To::Rune);
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI300008")));
    EXPECT_EQ(takeNotes(), "");
}

TEST_F(Routing, ScreensGetTheirDataAndTheirFlags) {
    using namespace ScreenLinks;
    standIn(ScreenLinks::Shop), standIn(LotteryShop), standIn(Gacha), standIn(Endless), standIn(LevelInfo);
    standIn(FormationArena), standIn(Rankings), standIn(OptionPage), standIn(AramChoice), standIn(Campaign);
    standIn(WorldBoss, [](const Action& onLoaded) { noting("load")(), onLoaded(); });
    const struct {
        To type;
        const ScreenLink& screen;
        const char* notes;
        bool hasTopBar;
        int guide = 0;
    } cases[] = {{To::Shop_PVP, ScreenLinks::Shop, "open 4", false},
                 {To::Shop_Black, LotteryShop, "open 2 1 3", false},
                 {To::Gacha, Gacha, "open", true},
                 {To::Endless, Endless, "open 0", true},
                 {To::Battle, LevelInfo, "open 100101", true, 100101},
                 {To::Battle, Campaign, "open", true},
                 {To::FormationPVP, FormationArena, "open", true},
                 {To::Ranking, Rankings, "open", false},
                 {To::PromoCode, OptionPage, "open 4", false},
                 {To::AramChoice, AramChoice, "", true},
                 {To::WorldBoss, WorldBoss, "load open", false}};
    for (const auto& each : cases) {
        ASSERT_EQ(go(each.type, each.guide), each.screen.path);
        EXPECT_EQ(takeNotes(), each.notes) << each.screen.path;
        EXPECT_EQ(windows.LastWindow()->ShowTopFrame, each.hasTopBar) << each.screen.path;
        closeAll();
    }
    windows.ShowItemDropGuideWindow(20, {}, "511001");
    EXPECT_EQ(takeNotes(), "1");
}

TEST_F(Routing, ARefusedRequestOpensNothing) {
    standIn(ScreenLinks::Endless), standIn(ScreenLinks::Rankings), standIn(ScreenLinks::Arena);
    server.order(R"(answer fighting/endlessinstanceinit {"State": "Error"})");
    EXPECT_EQ(go(To::Endless), "");
    EXPECT_EQ(takeAlert(), "Ranking Error");
    server.order("refuse ranking/getRank");
    go(To::Ranking);
    confirm();
    server.order(R"(answer arena/init {"errorcode": 1, "msg": "Closed"})");
    go(To::PVP);
    EXPECT_THAT(dialogTexts(), ElementsAre("Closed"));
    confirm();
    EXPECT_EQ(windows.LastPath() + takeNotes(), "");
}

TEST_F(Routing, TheArenaGetsTheRewardOfTheRanksBracket) {
    standIn(ScreenLinks::Arena, [](SceneObject&, const ScreenLinks::ArenaData& arena) {
        notes.add(concat(arena.rank, ":", arena.dailyReward.empty() ? 0 : arena.dailyReward.front()->Amount));
    });
    go(To::PVP);
    EXPECT_THAT(takeNotes(), testing::EndsWith("open"));
    closeAll();
    player.SetPVPHighestRank(0);
    for (const int rank : {37, 99'999'999}) {
        server.order(concat(R"(answer arena/init {"rank": )", rank, "}"));
        go(To::PVP);
        closeAll();
    }
    EXPECT_EQ(takeNotes(), concat("37:", data.GetRewardList(6005).front()->Amount, " open 99999999:0 open"));
    EXPECT_EQ(player.PVPHighestRank(), 37);
}

TEST_F(Routing, TheGuildLeadsToTheListOrTheHall) {
    standIn(ScreenLinks::GuildList, [](SceneObject&, const ValueList& guilds) { notes.add(concat(guilds.size())); });
    standIn(ScreenLinks::GuildHall, [](SceneObject&, const Action& update) { update(); });
    ScreenLinks::GuildHallNews.Plug(
        [](SceneObject&, const CJsonValue& guild, const ValueList&) { notes.add(guild.Get("GuildName", "")); });
    EXPECT_EQ(go(To::Guild), ScreenLinks::GuildList.path);
    EXPECT_EQ(takeNotes(), "0");
    EXPECT_EQ(player.GuildInformation->GuildInfor->guildcount, 3);
    closeAll();

    server.order(R"(answer guild/getguildlist [{"State": "Have Join"}])");
    server.order(R"(2x answer guild/loadguild [{"State": "OK"}, {"GuildID": 7, "GuildName": "Suns"}, []])");
    for (const char* news : {"", "Suns"}) {
        EXPECT_EQ(go(To::Guild), ScreenLinks::GuildHall.path);
        EXPECT_EQ(takeNotes(), news);
        closeAll();
    }

    go(To::Guild);
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI20694")));
    EXPECT_EQ(player.NowGuildID(), 0);
    EXPECT_EQ(player.OldGuildID(), 7);
}

TEST_F(Routing, AramLobbiesOpenOnlyInASeason) {
    standIn(ScreenLinks::AramRank), standIn(ScreenLinks::AramGuild);
    go(To::AramRank);
    EXPECT_EQ(takeAlert(), text("UI20256"));
    const auto answer = [this](const char* json, bool guild) {
        windows.OnAramBack(CJsonValue(json).Root(), guild, noting("open"));
        return takeAlert();
    };
    EXPECT_THAT(answer(R"({"Guild": {}})", true), HasSubstr("21"));
    EXPECT_EQ(answer(R"({"Guild": {"State": 2, "Time": 9}})", true), text("UI20338"));
    EXPECT_EQ(answer(R"({"Aram": {"Time": 9, "Ranking": [{"Name": "Ann"}]}})", false), "");
    EXPECT_EQ(takeNotes(), "open");
    EXPECT_EQ(toJson(player.aramManger->aramNormalRanking), R"([{"Name":"Ann"},{},{}])");
}

using Prompts = Routing;

TEST_F(Prompts, EachCurrencyHasItsText) {
    for (const auto& [currency, key] : {std::pair{EMoney::eGemfree, "UI3002"},
                                        {EMoney::eMelting, "UI3001"},
                                        {EMoney::eArena, "UI3004"},
                                        {EMoney::eExpedition, "UI3005"},
                                        {EMoney::eGuild, "UI3006"},
                                        {EMoney::eBlack, "UI3011"},
                                        {EMoney::eAram, "UI3012"},
                                        {EMoney::eGacha, "UI3013"}}) {
        windows.ShowNoMoneyDialog({}, currency);
        EXPECT_THAT(dialogTexts(), ElementsAre(text(key)));
        closeAll();
    }
}

TEST_F(Prompts, GemsLeadToTheStoreAndBack) {
    standIn(ScreenLinks::Store);
    windows.ShowNoGemDialog(noting("back"));
    rest();
    screenshot("NoGems");
    confirm();
    EXPECT_EQ(windows.LastPath(), ScreenLinks::Store.path);
    EXPECT_EQ(takeNotes(), "");
    back();
    EXPECT_EQ(takeNotes(), "back");

    server.order("refuse store/getFTRP");
    windows.ShowNoGemDialog(noting("refused"));
    confirm();
    confirm();
    EXPECT_EQ(windows.LastPath() + takeNotes(), "refused");
}

TEST_F(Prompts, TheAskingWindowIsSeenAgainWhateverThePlayerChooses) {
    standIn(ScreenLinks::Store), standIn(ScreenLinks::GoldExchange), standIn(ScreenLinks::Bag);
    go(To::Item);
    const Ref<CUIWindow> asker = windows.LastWindow();
    const Ref<Sprite> face = asker->object().getBelow<Sprite>();
    using Prompt = Ref<SceneObject> (*)(const Ref<CUIWindow>&);
    for (const Prompt prompt :
         List<Prompt>{CUIManager::ShowNoGemDialog, CUIManager::ShowNoCoinDialog, CUIManager::ShowNoVIPDialog}) {
        prompt(asker);
        cancelDialog();
        rest();
        EXPECT_TRUE(face->isEnabled());
        prompt(asker);
        confirm();
        EXPECT_EQ(windows.getWindowCount(), 2);
        EXPECT_FALSE(face->isEnabled());
        back();
        EXPECT_TRUE(face->isEnabled());
    }
}

TEST_F(Prompts, StaminaIsSoldUpToTheVipLimit) {
    standIn(ScreenLinks::BuyStamina);
    player.stamina_recovery_count = 1;
    EXPECT_EQ(go(To::BuyStamina), ScreenLinks::BuyStamina.path);
    closeAll();
    for (const auto& [charged, bought, shown] :
         {std::tuple{0, 2, text("UI10005")}, {120'000, 17, "[FF0000]" + text("UI10007")}}) {
        player.vip_exp = charged;
        player.stamina_recovery_count = bought;
        go(To::BuyStamina);
        EXPECT_THAT(dialogTexts(), ElementsAre(shown));
        closeAll();
    }
    player.vip_exp = 0;
    windows.ShowVIPDialog("BuySkillPoint", "", true);
    EXPECT_THAT(dialogTexts(), ElementsAre(HasSubstr("from VIP 1.")));
}

TEST_F(Prompts, AnExchangeChangesTheWalletOnlyWhenTheServerMakesIt) {
    prepare({"give 13 120000", "give 2 25"});
    const auto exchange = [this](int times) {
        windows.ShowBuyCoinDialog(times, CurrencyType::PVPCoin, [](bool made) { notes.add(concat(made)); });
        rest();
        screenshot("Exchange");
        confirm();
    };
    server.order(R"(answer player/BuyMoney {"result": false})");
    for (const int times : {0, 0, 1, 2}) exchange(times);
    EXPECT_EQ(takeNotes(), "false true true false");
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI3002")));
    EXPECT_EQ(server.requests("player/BuyMoney").size(), 3);
    EXPECT_EQ(player.ArenaCoin(), 400u);
    EXPECT_EQ(player.Gem(), 0u);
    expectInStepWithLedger();
}

} // namespace
