/*
 * Drives the window manager through ShowWindowByType and its shortcuts against a test server, and
 * checks which window ends on top, which alert or dialog appears, what was requested and whether
 * the caller's callback ran. Most tests go through go, which passes a callback that notes "open"
 * and returns the top path. Screens plugged with standIn add their arguments to the same notes, so
 * a string like "open 4" shows both. Notes and alerts are used up when taken, and closeAll empties
 * the window stack between cases.
 */
#include "game/model/activities/ActivityList.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/model/player/PlayerCounters.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/PlayerProfile.h"
#include "game/model/player/PlayerSignIn.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/player/money/PlayerWallet.h"
#include "game/model/pvp/AramManger.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/net/CJsonValue.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUITabWindow.h"
#include "tests/support/FeatureTest.h"

namespace {

using To = UIWindowType;

// A store page that records whether it was sent to its VIP view. The tab test puts it on each of
// its three pages.
class RoutedStorePage : public CUIWindow {
    static const Type description;

    // Private, so outside code can't call it directly; it is reached through the description that
    // DESCRIBE fills, and must stay listed there under this name.
    void ToVIPInfo() { isOnVipView = true; }

public:
    bool isOnVipView = false;
};

DESCRIBE(RoutedStorePage, ToVIPInfo, isOnVipView)

class Routing : public FeatureTest {
protected:
    // Starts with the switches 10001 to 10099 on and a level of 60, so a test that wants a refusal
    // has to close the feature or lower the level itself.
    Routing() {
        for (int id = 10001; id < 10100; ++id) setSwitch(id);
        setSwitch(VersionControl::ReviewIgnore, false);
        The<PlayerLevel>().level = 60;
    }
    /// Answers the path of the top window.
    std::string go(To type, int guide = 0) {
        windows.ShowWindowByType(type, noting("open"), guide);
        rest();
        return windows.LastPath();
    }
    /// The calendar stays until its gift is stamped.
    void closeAll() {
        // The top window is asked again on each pass until none is left, so one that survives its
        // first OnClose simply gets another. rest lets the closing finish before the next look.
        while (const Ref<CUIWindow> top = windows.LastWindow()) {
            top->OnClose();
            rest();
        }
    }
};

TEST_F(Routing, EveryFeatureOpensOrTellsThePlayerWhyNot) {
    // These four may do nothing at all when they have no content. They are allowed to be silent,
    // not required to be.
    const List<To> silent{To::Combine, To::FreeGem, To::First7Login, To::ActivityQuest};
    for (int number = 1000; number <= 1053; ++number) {
        // The alert is read after go, as the declarators run in order, and it is taken even when a
        // window opened, so that it can't leak into the next number.
        const std::string opened = go(To{number}), alert = takeAlert();
        EXPECT_TRUE(!concat(opened, alert).empty() || silent.contains(To{number})) << number;
        EXPECT_NE(alert, text("UINotAvailable")) << number;
        closeAll();
    }
    // One below the first type: an unknown number is ignored without a window or an alert.
    EXPECT_EQ(go(To{999}) + takeAlert(), "");
}

TEST_F(Routing, AScreenThatIsntBuiltIsNamedInTheLogAndAsksTheServerNothing) {
    // Takes the screen's builder away, so the route is known but has nothing to show.
    ScreenLinks::Gacha.Plug(nullptr);
    EXPECT_EQ(go(To::Gacha), "");
    screenshot("NotAvailable");
    EXPECT_EQ(takeAlert(), text("UINotAvailable"));
    EXPECT_THAT(logged, testing::Contains(HasSubstr("Gacha/UIGacha is not available")));
    // The check for the screen has to come before the request, or the server would be asked for
    // data that nobody displays.
    EXPECT_THAT(server.requests("gacha/checkdailyhero"), IsEmpty());
    // The callback must not run either, since a caller may use it to hide itself.
    EXPECT_EQ(takeNotes(), "");
}

TEST_F(Routing, ClosedFeaturesGiveTheirRefusal) {
    // Level 8 lies just under the 9 that Shop_PVP asks for. Goddness asks for only 6, so there it
    // is the switch turned off below that refuses, although the alert still names the level.
    The<PlayerLevel>().level = 8;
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
    // The callback's notes are left to pile up and are checked once at the end, where they must be
    // empty for all the refusals together.
    for (const auto& closed : cases) {
        EXPECT_EQ(go(closed.type, closed.guide), "");
        EXPECT_EQ(takeAlert(), closed.alert);
    }
    go(To::Battle_Elite);
    // The alert names stage 100108, the one still to be cleared. PlainScreensOpenWithTheirFlags
    // marks that stage as cleared and then gets in.
    EXPECT_THAT(takeAlert(), HasSubstr(text(data.mLevelTable.GetValue(100108, "LevelNameID", ""))));
    // Back to 60, so that the next two refusals don't come from the level.
    The<PlayerLevel>().level = 60;
    go(To::AramGuild);
    EXPECT_EQ(takeAlert(), text("UI20722"));
    go(To::Rune);
    // This refusal is a dialog and not an alert, so takeAlert wouldn't see it.
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI300008")));
    EXPECT_EQ(takeNotes(), "");
}

TEST_F(Routing, ScreensGetTheirDataAndTheirFlags) {
    using namespace ScreenLinks;
    server.order("set profile.level 40");
    standIn(ScreenLinks::Shop), standIn(LotteryShop), standIn(Gacha), standIn(Endless), standIn(LevelInfo);
    standIn(FormationArena), standIn(Rankings), standIn(OptionPage), standIn(AramChoice), standIn(Campaign);
    // A loaded screen opens only once it calls onLoaded. Noting "load" first makes the order
    // visible: the expected "load open" means the callback waited for the loading.
    standIn(WorldBoss, [](const Action& onLoaded) { noting("load")(), onLoaded(); });
    const struct {
        To type;
        const ScreenLink& screen;
        const char* notes;
        bool hasTopBar;
        // Battle appears twice because of this number: with stage 100101 it opens that stage's
        // LevelInfo, and without one the Campaign.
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
        // An ASSERT, because the checks below read the top window, which may be null or a
        // different one if the route failed.
        ASSERT_EQ(go(each.type, each.guide), each.screen.path);
        EXPECT_EQ(takeNotes(), each.notes) << each.screen.path;
        EXPECT_EQ(windows.LastWindow()->ShowTopFrame, each.hasTopBar) << each.screen.path;
        closeAll();
    }
    windows.ShowItemDropGuideWindow(20, {}, "511001");
    EXPECT_EQ(takeNotes(), "1");
}

TEST_F(Routing, PlainScreensOpenWithTheirFlags) {
    using namespace ScreenLinks;
    standIn(EliteCampaign), standIn(Enhance), standIn(Combine), standIn(FirstCharge), standIn(HeroSkin);
    for (LoadedScreen* link : {&WorldMines, &NationalWars}) standIn(*link, [](const Action& onLoaded) { onLoaded(); });
    // Elite battles need stage 100108 cleared, the same stage whose name the refusal gives in
    // ClosedFeaturesGiveTheirRefusal.
    prepare({R"(set stages.100108 {"Clear": 1, "Rank": 3})", "set profile.level 60"});
    // Set after prepare, so the features are open for the cases whatever prepare did to the
    // constructor's switches.
    for (int id = 10001; id < 10100; ++id) setSwitch(id);
    const struct {
        To type;
        const ScreenLink& screen;
        // The sum of the window's flags: 1 for the mask, 2 for the back button, 4 for the top
        // frame and 16 for a 3D object. Expedition's 19 is 16 + 2 + 1, so it has no top frame.
        int flags;
        // Goddess and HeroSkin expect "" instead, as they open without running the callback.
        const char* notes = "open";
        int guide = 0;
    } cases[] = {{To::Hero, Heroes, 3},
                 {To::GoldHand, GoldExchange, 3},
                 {To::Cave, Caves, 7},
                 {To::Battle_Elite, EliteCampaign, 7, "open 0"},
                 {To::Expedition, Expedition, 19},
                 {To::Quest, Quests, 7},
                 {To::Enchance, Enhance, 3},
                 {To::Aram, AramStory, 7},
                 {To::RuneGather, OwnMine, 3},
                 {To::RuneFight, WorldMines, 7},
                 {To::Relic, Relics, 7},
                 {To::Chessbaord, ScreenLinks::ChessBoard, 7},
                 {To::Gift, ScreenLinks::Store, 3},
                 {To::Combine, Combine, 7, "open", 511001},
                 {To::FirstCharge, FirstCharge, 7, "open 1"},
                 {To::Item, Bag, 7},
                 {To::Mail, MailBox, 3},
                 {To::Option, Options, 1},
                 {To::LoginGift, SignIn, 3},
                 {To::FetterStage, Bonds, 3},
                 {To::NationalWars, NationalWars, 3},
                 {To::Goddness, Goddess, 1, ""},
                 {To::Skin, HeroSkin, 7, "", 10101}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.screen.path);
        standIn(each.screen);
        ASSERT_EQ(go(each.type, each.guide), each.screen.path) << takeAlert();
        const CUIWindow& top = *windows.LastWindow();
        // The bools count as 0 or 1, so each sum stands for exactly one combination. The weights
        // have to match the numbers in the table.
        EXPECT_EQ(top.ShowMask + 2 * top.ShowBackButton + 4 * top.ShowTopFrame + 16 * top.Has3DObject, each.flags);
        EXPECT_EQ(takeNotes(), each.notes);
        closeAll();
    }
}

TEST_F(Routing, FeaturesOpenOnceThereIsSomethingInThem) {
    using namespace ScreenLinks;
    standIn(Runes), standIn(Activities), standIn(LimitedGifts), standIn(Difficulty), standIn(ActivityQuests);
    standIn(NewcomerGifts), standIn(AramGuild), standIn(ScreenLinks::Shop);
    standIn(ScreenLinks::ActivityShop, [](const Action& onLoaded) { onLoaded(); });
    // prepare comes first and the changes to the client's own objects follow, so that they are in
    // place when the cases run.
    prepare({R"(set relics.1 {"relicID": 1, "itemID": 810101, "level": 3, "star": 1})", "set profile.level 60"});
    for (int id = 10001; id < 10100; ++id) setSwitch(id);
    for (const int type : {ActivityList::LevelUP, ActivityList::Festival, ActivityList::ActivityShop}) {
        Activity& activity = *Main::Instance()->ActivityManager->m_listDBActivity.add(make<Activity>());
        activity.m_bAlways = true;
        activity.m_iType = type;
        // These two values come back in the HolyNight case as "open 9002 3", which shows that its
        // screen is fed from the activity.
        activity.m_iParam2 = 9002;
        activity.m_iValue = 3;
    }
    // One record is enough to open LevelGift, which is refused with an alert when there is none.
    player.PlayerLevelGiftData->LevelGiftRecord[1] = make<LevelGift>();
    Main::Instance()->ActivityManager->setActivityInfo();
    // Guild membership is what the guild shop and AramGuild cases need here.
    player.GuildInformation->GuildInfor->guildid = 7;
    server.addFile("gift.jpg", *Resources::read("Textures/PosterDawn.jpg"));
    // First7Login opens only with a picture. The file is served by the test server, so its address
    // has to be built from server.url().
    The<PlayerSignIn>().newguidepic1 = server.url() + "/gift.jpg";
    // A Time above 0 means that the season runs; AramLobbiesOpenOnlyInASeason shows the refusal
    // for 0.
    server.order(R"(answer arena/allAramInit {"Guild": {"Time": 9}})");

    const struct {
        To type;
        const ScreenLink& screen;
        const char* notes = "open";
        int guide = 0;
    } cases[] = {{To::Rune, Runes},
                 {To::Activity, Activities},
                 {To::ActivityShop, ScreenLinks::ActivityShop},
                 {To::LevelGift, LimitedGifts},
                 {To::HolyNight, Difficulty, "open 9002 3"},
                 {To::ActivityQuest, ActivityQuests, "open 0 4", 4},
                 {To::First7Login, NewcomerGifts, "open 0"},
                 {To::AramGuild, AramGuild},
                 {To::Shop_Guild, ScreenLinks::Shop, "open 6"},
                 {To::Shop_Expedition, ScreenLinks::Shop, "open 5"},
                 {To::Shop_Gacha, ScreenLinks::Shop, "open 7"},
                 {To::Shop_ARAM, ScreenLinks::Shop, "open 3"}};
    for (const auto& each : cases) {
        EXPECT_EQ(go(each.type, each.guide), each.screen.path) << takeAlert();
        EXPECT_EQ(takeNotes(), each.notes) << each.screen.path;
        closeAll();
    }
}

TEST_F(Routing, TheStoreOpensOnItsThirdTabAndForVipGiftsOnItsVipView) {
    for (const char* page : {"A", "B", "C"}) addFile(concat(page, ".tree"), concat(page, "\n  + RoutedStorePage"));
    // The second store starts on that tab by itself.
    for (const char* tabs : {"A,B,C", "C,B,C"}) {
        standIn(ScreenLinks::Store);
        addFile(concat(ScreenLinks::Store.path, ".tree"),
                concat("Store from=UI/Kit/Window\n  + CUITabWindow m_UIName=", tabs,
                       "\n  m_Buttons\n    Tab{} from=UI/Kit/TabButton repeat=3"));
        for (const To type : {To::Store, To::VIPGift}) {
            go(type);
            // The tab window is the top window, and the page under test is the one it holds for
            // the chosen tab.
            const Ref<CUIWindow> page = windows.LastWindow().as<CUITabWindow>()->m_uiWindow;
            EXPECT_EQ(page->GetPath(), "C");
            // The store is closed between the two types, so the flag starts as false each time and
            // only VIPGift may set it.
            EXPECT_EQ(page.as<RoutedStorePage>()->isOnVipView, type == To::VIPGift) << tabs;
            closeAll();
        }
    }
}

TEST_F(Routing, AGuestBuysAProductOnlyWhereTheServerAllowsIt) {
    standIn(ScreenLinks::StorePurchase);
    // With a product number the store route starts a purchase instead of opening a window, so the
    // path is empty although the callback ran.
    EXPECT_EQ(go(To::Store, 5), "");
    EXPECT_EQ(takeNotes(), "open 5");
    setSwitch(VersionControl::GuestCanBuy, false);
    go(To::Store, 5);
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI560001")));
    // The callback still runs, but the 5 is gone: the purchase itself was never started.
    EXPECT_EQ(takeNotes(), "open");
}

TEST_F(Routing, AWindowThatHidesForAFeatureIsSeenAgainWhenNoneOpens) {
    using namespace ScreenLinks;
    standIn(Enhance), standIn(Quests), standIn(ActivityQuests), standIn(NewcomerGifts), standIn(StorePurchase);
    standIn(Caves);
    // Builds a stack with Enchance below and Cave on top. The cases then ask for both of them
    // while Cave is the asking window.
    go(To::Enchance);
    go(To::Cave);
    const Ref<CUIWindow> asker = windows.LastWindow();
    go(To::Quest);
    // No rest here, so Quest is still closing when the first case asks for it. That case has to
    // stay first, because the loop's own rest lets the closing finish.
    windows.LastWindow()->OnClose();
    // Spoils one answer, which the Store case without a product uses up.
    server.order("rubbish store/getFTRP");
    player.activityQuestRecord->ActivityQuestMap.clear();
    const struct {
        To type;
        int guide;
        const char* why;
    } cases[] = {{To::Quest, 0, "it is still closing"},    {To::Cave, 0, "it is on top"},
                 {To::Enchance, 0, "it is below"},         {To::Store, 0, "its data don't come"},
                 {To::Store, 5, "a purchase has none"},    {To::ActivityQuest, 0, "there are no quests"},
                 {To::First7Login, 0, "it has no picture"}};
    for (const auto& each : cases) {
        // The callback hides the asker, as a real caller would. If a route runs it and then opens
        // nothing, it must also bring the asker back, or the player is left with an invisible
        // window.
        windows.ShowWindowByType(each.type, {asker, &CUIWindow::Hide}, each.guide);
        rest();
        ASSERT_EQ(windows.LastWindow(), asker) << each.why;
        EXPECT_FALSE(asker->IsHidden()) << each.why;
    }
}

TEST_F(Routing, ShortcutsOpenWhatTheSessionHolds) {
    standIn(ScreenLinks::Arena, [](SceneObject&, const ScreenLinks::ArenaData& arena) { notes.add(arena.rank); });
    BattleInfo::Instance()->PVPrank = "12";
    // With false the arena opens from the rank the session already holds. The rank is noted before
    // "done", so the screen gets its data before the callback runs.
    EXPECT_TRUE(windows.ShowPVP(noting("done"), false));
    EXPECT_EQ(takeNotes(), "12 done");
    EXPECT_THAT(server.requests("arena/init"), IsEmpty());

    standIn(ScreenLinks::PowerChange);
    windows.ShowChessboardPower(100, 150);
    EXPECT_EQ(takeNotes(), "100 150 120");

    // The modes are a map only at level 60; at level 10 the screen opens too, but gets something
    // that is not a map.
    standIn(ScreenLinks::AramChoice, [](SceneObject&, const Value& modes) { notes.add(concat(modes.isMap())); });
    for (const auto& [level, expected] : {std::pair{10, "open false"}, {60, "open true"}}) {
        closeAll();
        The<PlayerLevel>().level = level;
        windows.ShowAramWindow(noting("open"));
        rest();
        EXPECT_EQ(takeNotes(), expected);
    }

    const int power = player.GetHeroByID(10101)->Power();
    // The unchanged power goes first: after a real change UIForce would already be on screen and
    // the check for its absence would fail.
    for (const int before : {power, power - 1}) {
        windows.ShowHeroForce(before, 10101);
        EXPECT_EQ(isShown("UIForce"), before != power);
    }
}

TEST_F(Routing, AManagerEntersTheHallOnlyAfterTheGuildHasBeenLoaded) {
    // Runs the hall's update at once, so any load it causes is counted within the same go.
    standIn(ScreenLinks::GuildHall, [](SceneObject&, const Action& update) { update(); });
    GuildManager& guilds = *player.GuildInformation;
    // Makes the player the leader of guild 7 on the client only; the server doesn't know about it.
    const auto lead = [&] {
        guilds.GuildInfor->guildid = 7;
        guilds.GuildMemberList = {{.account = player.AccountID(), .state = GuildMember::leaderPost}};
    };
    lead();
    // Good for one load. It names the guild but brings an empty member list.
    server.order(R"(answer guild/loadguild [{"State": "OK"}, {"GuildID": 7, "GuildName": "Suns"}, []])");
    const int loads = server.requests("guild/loadguild").size();
    EXPECT_EQ(go(To::GuildInstance), ScreenLinks::GuildHall.path);
    EXPECT_EQ(guilds.GuildInfor->guildname, "Suns");
    EXPECT_FALSE(guilds.GuildInfor->canUpdate);
    // Exactly one more: the load before the hall opens and the update inside the hall must not
    // each send a request.
    EXPECT_EQ(server.requests("guild/loadguild").size(), loads + 1);
    closeAll();

    // Set up again because the answer above had no members. With that answer used up, the server
    // replies from its own data, where the player has no guild, and the dialog says so.
    lead();
    go(To::Guild);
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI20694")));
}

TEST_F(Routing, ARefusedRequestOpensNothing) {
    standIn(ScreenLinks::Endless), standIn(ScreenLinks::Rankings), standIn(ScreenLinks::Arena);
    // Three ways to refuse follow: a bad State ends in an alert, a refused request in a dialog,
    // and an errorcode in a dialog with the server's own msg.
    server.order(R"(answer fighting/endlessinstanceinit {"State": "Error"})");
    EXPECT_EQ(go(To::Endless), "");
    EXPECT_EQ(takeAlert(), "Ranking Error");
    server.order("refuse ranking/getRank");
    go(To::Ranking);
    // Closes the dialog, so that the later dialogTexts finds only the arena's.
    confirm();
    server.order(R"(answer arena/init {"errorcode": 1, "msg": "Closed"})");
    go(To::PVP);
    EXPECT_THAT(dialogTexts(), ElementsAre("Closed"));
    confirm();
    // Checked once for all three routes: no window is left and no callback ran.
    EXPECT_EQ(windows.LastPath() + takeNotes(), "");
}

TEST_F(Routing, DataThatCantBeReadOpenNothingAndThePlayerIsTold) {
    standIn(ScreenLinks::Store), standIn(ScreenLinks::Rankings), standIn(ScreenLinks::GuildHall);
    player.GuildInformation->GuildInfor->guildid = 7;
    // Leadership makes Guild take the route that loads the guild for the hall. It is set before
    // the server's answers turn to rubbish.
    player.GuildInformation->GuildMemberList = {{.account = player.AccountID(), .state = GuildMember::leaderPost}};
    server.order("always rubbish *");
    for (const To type : {To::Store, To::Ranking, To::Guild}) {
        EXPECT_EQ(go(type), "");
        EXPECT_NE(takeAlert(), "") << static_cast<int>(type);
    }
}

TEST_F(Routing, TheArenaGetsTheRewardOfTheRanksBracket) {
    standIn(ScreenLinks::Arena, [](SceneObject&, const ScreenLinks::ArenaData& arena) {
        // Notes rank and first reward as "37:amount", with 0 when the rank has no reward, as
        // front() needs a list that isn't empty.
        notes.add(concat(arena.rank, ":", arena.dailyReward.empty() ? 0 : arena.dailyReward.front()->Amount));
    });
    server.order("set profile.level 40");
    go(To::PVP);
    // Only the end is compared, since the rank and reward before it are the server's own.
    EXPECT_THAT(takeNotes(), testing::EndsWith("open"));
    closeAll();
    // Clears the highest rank left by the visit above, so the final check depends only on the two
    // ranks below.
    The<PlayerProfile>().SetPVPHighestRank(0);
    for (const int rank : {37, 99'999'999}) {
        server.order(concat(R"(answer arena/init {"rank": )", rank, "}"));
        go(To::PVP);
        closeAll();
    }
    EXPECT_EQ(takeNotes(), concat("37:", data.GetRewardList(6005).front()->Amount, " open 99999999:0 open"));
    // A smaller number is a better rank: 37 replaces the 0, which counts as no rank yet, and
    // 99999999 doesn't replace 37.
    EXPECT_EQ(The<PlayerProfile>().PVPHighestRank(), 37);
}

TEST_F(Routing, TheGuildLeadsToTheListOrTheHall) {
    standIn(ScreenLinks::GuildList, [](SceneObject&, const ValueList& guilds) { notes.add(concat(guilds.size())); });
    standIn(ScreenLinks::GuildHall, [](SceneObject&, const Action& update) { update(); });
    ScreenLinks::GuildHallNews.Plug(
        [](SceneObject&, const CJsonValue& guild, const ValueList&) { notes.add(guild.Get("GuildName", "")); });
    EXPECT_EQ(go(To::Guild), ScreenLinks::GuildList.path);
    // Just the size of the list and no "open": the way to the guild list doesn't run the callback.
    EXPECT_EQ(takeNotes(), "0");
    EXPECT_EQ(player.GuildInformation->GuildInfor->guildcount, 3);
    closeAll();

    // The first visit learns from "Have Join" that there is a guild after all and goes on to load
    // it. The second already knows guild 7, so each visit uses one of the two loadguild answers.
    server.order(R"(answer guild/getguildlist [{"State": "Have Join"}])");
    server.order(R"(2x answer guild/loadguild [{"State": "OK"}, {"GuildID": 7, "GuildName": "Suns"}, []])");
    // The news reaches the hall only on the second visit; the first notes nothing.
    for (const char* news : {"", "Suns"}) {
        EXPECT_EQ(go(To::Guild), ScreenLinks::GuildHall.path);
        EXPECT_EQ(takeNotes(), news);
        closeAll();
    }

    // The prepared answers are used up, so the server says that the player is in no guild. The
    // client then drops guild 7 but remembers it as the old one.
    go(To::Guild);
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI20694")));
    EXPECT_EQ(player.NowGuildID(), 0);
    EXPECT_EQ(The<PlayerProfile>().OldGuildID(), 7);
}

TEST_F(Routing, AramLobbiesOpenOnlyInASeason) {
    standIn(ScreenLinks::AramRank), standIn(ScreenLinks::AramGuild);
    server.order(R"(answer arena/allAramInit {"Aram": {"Time": 0}})");
    go(To::AramRank);
    EXPECT_EQ(takeAlert(), text("UI20256"));
    const auto answer = [this](const char* json, bool guild) {
        // Hands the JSON straight to the handler without a request. The bool picks the section to
        // read, "Guild" or "Aram".
        windows.OnAramBack(CJsonValue(json).Root(), guild, noting("open"));
        return takeAlert();
    };
    EXPECT_THAT(answer(R"({"Guild": {}})", true), HasSubstr("21"));
    EXPECT_EQ(answer(R"({"Guild": {"State": 2, "Time": 9}})", true), text("UI20338"));
    EXPECT_EQ(answer(R"({"Aram": {"Time": 9, "Ranking": [{"Name": "Ann"}]}})", false), "");
    // One "open" for the route and the three answers together, so only the last answer opened a
    // lobby.
    EXPECT_EQ(takeNotes(), "open");
    // One ranked player came in, and the list is filled up with empty entries to three.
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
        // ElementsAre accepts exactly one text, so the dialog has to be gone before the next
        // currency.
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
    // The callback waits until the player leaves the store, and runs only after back.
    EXPECT_EQ(takeNotes(), "");
    back();
    EXPECT_EQ(takeNotes(), "back");

    server.order("refuse store/getFTRP");
    windows.ShowNoGemDialog(noting("refused"));
    // The first confirm accepts the trip to the store, the second closes the message about the
    // refused request. As no store opened that could be closed later, the callback has to run now.
    confirm();
    confirm();
    EXPECT_EQ(windows.LastPath() + takeNotes(), "refused");
}

TEST_F(Prompts, TheAskingWindowIsSeenAgainWhateverThePlayerChooses) {
    standIn(ScreenLinks::Store), standIn(ScreenLinks::GoldExchange), standIn(ScreenLinks::Bag);
    go(To::Item);
    const Ref<CUIWindow> asker = windows.LastWindow();
    // The sprite shows whether the player really sees the asker, which is hidden but stays in the
    // stack while the store or exchange is open.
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
        // Two windows: the asker and the one the prompt led to.
        EXPECT_EQ(windows.getWindowCount(), 2);
        EXPECT_FALSE(face->isEnabled());
        back();
        EXPECT_TRUE(face->isEnabled());
    }
}

TEST_F(Prompts, TheStoreAndTheExchangeDontHideForThemselves) {
    standIn(ScreenLinks::Store), standIn(ScreenLinks::GoldExchange);
    using Prompt = Ref<SceneObject> (*)(const Ref<CUIWindow>&);
    for (const auto& [type, prompt] : List<std::pair<To, Prompt>>{{To::Store, CUIManager::ShowNoGemDialog},
                                                                  {To::Store, CUIManager::ShowNoVIPDialog},
                                                                  {To::GoldHand, CUIManager::ShowNoCoinDialog}}) {
        go(type);
        // The asker is the very window the prompt leads to. Hiding it as usual would leave the
        // player without any window, as no second one opens.
        prompt(windows.LastWindow());
        confirm();
        EXPECT_FALSE(windows.LastWindow()->IsHidden());
        closeAll();
    }
}

TEST_F(Prompts, StaminaIsSoldUpToTheVipLimit) {
    standIn(ScreenLinks::BuyStamina);
    The<PlayerCounters>().stamina_recovery_count = 1;
    EXPECT_EQ(go(To::BuyStamina), ScreenLinks::BuyStamina.path);
    closeAll();
    // At vip_exp 0 one purchase still opened the window above and two are refused. At 120000 and
    // 17 purchases the text is another one, in red.
    for (const auto& [charged, bought, shown] :
         {std::tuple{0, 2, text("UI10005")}, {120'000, 17, "[FF0000]" + text("UI10007")}}) {
        The<PlayerVip>().vip_exp = charged;
        The<PlayerCounters>().stamina_recovery_count = bought;
        go(To::BuyStamina);
        EXPECT_THAT(dialogTexts(), ElementsAre(shown));
        closeAll();
    }
    The<PlayerVip>().vip_exp = 0;
    windows.ShowVIPDialog("BuySkillPoint", "", true);
    EXPECT_THAT(dialogTexts(), ElementsAre(HasSubstr("from VIP 1.")));
}

TEST_F(Prompts, AnExchangeChangesTheWalletOnlyWhenTheServerMakesIt) {
    prepare({"give 13 120000", "give 2 25"});
    const auto exchange = [this](int times) {
        // Notes whether the exchange was made. The confirm below answers the dialog, and the
        // result arrives through this callback.
        windows.ShowBuyCoinDialog(times, CurrencyType::PVPCoin, [](bool made) { notes.add(concat(made)); });
        rest();
        screenshot("Exchange");
        confirm();
    };
    // Applies to the first exchange only.
    server.order(R"(answer player/BuyMoney {"result": false})");
    // 0 comes twice because the first try fails and so doesn't count as an exchange. The next two
    // succeed and use up the 25 gems, and the last finds none left.
    for (const int times : {0, 0, 1, 2}) exchange(times);
    EXPECT_EQ(takeNotes(), "false true true false");
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI3002")));
    // Three requests for four tries: without gems the client stops before it asks the server and
    // shows the gem dialog.
    EXPECT_EQ(server.requests("player/BuyMoney").size(), 3);
    // The coins of the two exchanges that were made; the refused one added nothing and took no
    // gems.
    EXPECT_EQ(The<PlayerWallet>().ArenaCoin(), 400u);
    EXPECT_EQ(player.Gem(), 0u);
    expectInStepWithLedger();
}

} // namespace
