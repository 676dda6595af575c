/*
 * Checks when the hint badges light and go dark. The tests change the player's data, the clocks or
 * a badge's own switches, then either ask CUIHint::IsHintActive for a kind or look whether a
 * spawned badge's object is active. The two can differ for a while, since a shown badge changes
 * only when it is refreshed, by an update through the windows, by passing frames or by its own
 * countdown. Several tests therefore step frames or call an update between the change and the
 * check.
 */
#include "engine/assets/Folders.h"
#include "engine/core/Files.h"
#include "game/model/activities/ActivityShop.h"
#include "game/model/activities/TraceBackRecord.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/MercenaryManager.h"
#include "game/model/messages/Mail.h"
#include "game/model/messages/TalkManager.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/player/PlayerHints.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/PlayerMessages.h"
#include "game/model/player/PlayerProfile.h"
#include "game/model/player/PlayerSignIn.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/player/PlayerVisit.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/player/money/PlayerShops.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/model/special/MineManager.h"
#include "game/net/CJsonValue.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "tests/support/FeatureTest.h"

#include <filesystem>

namespace {

using enum HintType;

class HintBadges : public FeatureTest {
protected:
    // The settings are pasted behind the component's name in the tree text, so a test can set the
    // kind and further fields in one string.
    Ref<CUIHint> badge(std::string_view settings) {
        return spawn(concat("Dot from=UI/Kit/Hint\n  + CUIHint ", settings), windows.GetUICamera())->get<CUIHint>();
    }
    static bool isLit(const Ref<CUIHint>& dot) { return dot->object().isActive(); }
};

TEST_F(HintBadges, EachKindLightsWhenItsConditionBeginsToHold) {
    // These values hold back the first login and guide gift hints, so that their entries below can
    // be seen switching on.
    The<PlayerSignIn>().SetFirstLogin(1);
    The<PlayerSignIn>().guidegiftstate = 1;
    The<PlayerVip>().vip_exp = 120'000;
    The<PlayerProfile>().traceBackReceive = The<PlayerProfile>().traceBackBuy = true;
    // The entries run in order on one player and their effects add up. A kind must still be dark
    // when its turn comes, so the level entries have to rise: with level 9 before level 8, eCave
    // would already be lit at its first check.
    const std::pair<List<HintType>, std::function<void()>> changes[] = {
        {{eWorldTalk, eTalk}, [&] { player.TalkInformation->WorldTalkHint = true; }},
        {{eGuildTalk}, [&] { player.TalkInformation->GuildTalkHint = true; }},
        {{eSpecialGift, eIAP}, [&] { player.PlayerLevelGiftData->isShowHint = true; }},
        {{ePrivilege, ePrivilegeLobby}, [&] { The<PlayerVip>().isPrivilegeHint = true; }},
        {{eGuideTalmoGift}, [&] { The<PlayerSignIn>().guidegiftstate = 0; }},
        {{eDailyLoginGift}, [&] { The<PlayerSignIn>().SetFirstLogin(0); }},
        {{eItemBag, eItemBagInventory}, [&] { player.AddItem(540001, 1, true); }},
        {{eTraceBack}, [&] { player.traceBackRecord->SetCanReceive(TraceBackRecord::loginReward, 1); }},
        {{eActivityShop}, [&] { player.m_ActivityShop->m_ShopData[1].add(make<ActivityShopData>()); }},
        {{eEnchance}, [&] { The<PlayerLevel>().level = 5; }},
        {{eCave, eExplore}, [&] { The<PlayerLevel>().level = 8; }},
        {{ePvP, ePvpAndAram}, [&] { The<PlayerLevel>().level = 9; }},
        {{eExpedition}, [&] { The<PlayerLevel>().level = 14; }},
        {{eGoddness}, [&] { The<PlayerLevel>().level = 15; }},
        {{eFetterStage}, [&] { The<PlayerLevel>().level = 16; }},
        {{eEndlessLevel}, [&] { The<PlayerLevel>().level = 18; }}};
    for (const auto& [kinds, change] : changes) {
        // The dark check comes before the change; without it a kind that is lit from the start
        // would pass.
        for (const HintType kind : kinds) EXPECT_FALSE(CUIHint::IsHintActive(kind, {2001})) << enumeratorName(kind);
        change();
        for (const HintType kind : kinds) EXPECT_TRUE(CUIHint::IsHintActive(kind, {2001})) << enumeratorName(kind);
    }
    // After all those changes these must still be dark. eCave is among them although it was lit
    // above, because this time it is asked without the list holding 2001.
    for (const HintType kind :
         {eNone, eSkin, eActivityQuest, eActivityCharge, eCustom, eHeroEquip, eCave, HintType{48}})
        EXPECT_FALSE(CUIHint::IsHintActive(kind)) << enumeratorName(kind);
}

TEST_F(HintBadges, MenusLightWithWhatLiesBelowThem) {
    const auto reach = [](int level) { The<PlayerLevel>().level = level; };
    // Serves as a whole change for the mercenary case and as mere preparation for the guild
    // instance case.
    const auto joinGuild = [&] {
        reach(12);
        player.GuildInformation->GuildInfor->guildid = 7;
    };
    const struct {
        List<HintType> kinds;
        std::function<void()> change;
        // Cases that need no preparation leave this out and run an empty function.
        std::function<void()> before = [] {};
    } cases[] = {{{eMail, eMenu, eSubTopContronl}, [&] { The<PlayerMessages>().MailList.add(make<Mail>()); }},
                 {{eQeust, eMenu, eSubBotContronl}, [&] { prepare({R"(set stages.100101 {"Clear": 1, "Rank": 3})"}); }},
                 {{eArena, ePvpAndAram}, [&] { player.FormationPVPInfor->IsHint = true; }},
                 {{eMinePerson, eExplore},
                  [&] { player.mineManager->m_MinePerson->m_UseTime = ServerClock::UtcTimeIn(-61); },
                  [&] {
                      MinePerson& mine =
                          *(player.mineManager->m_MinePerson = make<MinePerson>(CJsonValue(R"({"Using": true})")));
                      mine.m_iMineTime = 60;
                      mine.m_UseTime = ServerClock::ServerUtcTime();
                  }},
                 {{eGuildInstance, eGuild},
                  [&] { player.GuildInformation->GuildInstanceschedule[500101] = 0; },
                  [&] {
                      joinGuild();
                      // An empty mercenary slot lights eGuild too, as the next case shows. With
                      // all slots filled, the guild instance alone decides whether eGuild is lit.
                      for (int slot = 0; slot < player.GetVIPService("MercenaryCount"); ++slot) {
                          player.Mercenarys->MercenaryList[slot] = make<Mercenary>(CJsonValue("{}"));
                          player.Mercenarys->MercenaryList[slot]->m_DispatchUTCTime = ServerClock::ServerUtcTime();
                      }
                  }},
                 {{eGuildMercenary, eGuild}, joinGuild},
                 {{eAllShop}, [&] { reach(4); }},
                 {{eAram}, [&] { reach(60); }},
                 {{eBlackshop}, [&] { reach(11); }},
                 {{eLegion}, [&] { reach(22); }},
                 {{eFreeStamina},
                  [&] { The<PlayerResources>().SetFreeStamina(1, 60); },
                  [&] { The<PlayerResources>().SetFreeStamina(0, 60); }}};
    int account = 0;
    for (const auto& each : cases) {
        // A new device name for each case gives a new account, so that a parent menu lit by one
        // case can't already be lit in the next.
        logIn(concat("device", ++account));
        // The same gifts and the mail are quietened again, because they belong to the account just
        // logged in.
        The<PlayerSignIn>().SetFirstLogin(1);
        The<PlayerSignIn>().guidegiftstate = 1;
        The<PlayerMessages>().MailList.clear();
        const auto expectLit = [&](bool isLit) {
            // Two frames let the changed data reach the hints before they are asked.
            frames(2);
            for (const HintType kind : each.kinds)
                EXPECT_EQ(CUIHint::IsHintActive(kind), isLit) << enumeratorName(kind) << " of case " << account;
        };
        each.before();
        expectLit(false);
        each.change();
        expectLit(true);
    }
}

// What only the town's buttons added up would leave the player searching.
TEST_F(HintBadges, EveryKindHasItsPlaceInATemplate) {
    // These kinds are exempt from the search below, as are the ones in the next list. A new kind
    // that no template names has to be added to one of them or the test fails.
    const List<HintType> ownersDots{eMenu, eHeroEquip, eEnchance, eItemBag, ePrivilege};
    const List<HintType> neverLit{eNone, eCustom, eSkin, eActivityQuest, eActivityCharge, eGuildBegging};
    std::string templates;
    // All layout files are joined into one text, so it doesn't matter which template holds a
    // badge.
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folders::content + "/UILocal"))
        if (file.path().extension() == ".tree") templates += *readFile(file.path().string());
    // The walk goes by number and ends at eDragonSoul, so a kind numbered higher needs a new end
    // here.
    for (int number = 0; number <= static_cast<int>(eDragonSoul); ++number)
        if (const HintType kind{number}; !ownersDots.contains(kind) && !neverLit.contains(kind))
            EXPECT_TRUE(containsText(templates, concat("CUIHint type=", enumeratorName(kind)))) << enumeratorName(kind);
}

TEST_F(HintBadges, FollowThePlayersDataUntilTheyHaveBeenSeen) {
    const Ref<CUIHint> hero = badge("type=eHero"), ranking = badge("type=eRankingList");
    EXPECT_FALSE(isLit(hero));
    // Nothing but the item is added: the badge and the menu above it must both light from it
    // within two frames.
    player.AddItem(600002, 500, true);
    frames(2);
    EXPECT_TRUE(isLit(hero) && CUIHint::IsHintActive(eSubBotContronl));
    // Marking the kind as seen puts the parent menu out at once, with no frame in between.
    The<PlayerHints>().UpdateHintColor(eHero, "eHero");
    EXPECT_FALSE(CUIHint::IsHintActive(eSubBotContronl)) << "none of the folded menu's buttons would be lit";

    EXPECT_TRUE(isLit(ranking));
    The<PlayerHints>().UpdateHintColor(eRankingList, "eRankingList");
    // A badge already on screen keeps its state until its kind is refreshed, hence this call
    // before the check.
    windows.UpdateHintUI(eRankingList);
    EXPECT_FALSE(isLit(ranking));
}

TEST_F(HintBadges, LightByThemselvesWhenACountdownHasEnded) {
    The<PlayerLevel>().level = 9;
    // The gem countdown is far longer than the test, so only the normal one, at 30 seconds, can
    // light the gacha badge.
    The<PlayerShops>().SetNormalGachaCountDown(30);
    The<PlayerShops>().SetGemGachaCountDown(900);
    CUIHint::StorePvPCooldown(60);
    const Ref<CUIHint> gacha = badge("type=eGacha"), arena = badge("type=ePvP"), contests = badge("type=ePvpAndAram");
    // The digits stand for gacha, arena and contests. Steps of 22 seconds reach 22, 44 and 66:
    // nothing is due at first, then the countdown of 30, then the one of 60, which lights both
    // arena badges.
    for (const char* lit : {"000", "100", "111"}) {
        // Putting the device's clock back a day on each round must not delay the badges, which
        // have to follow the server's time.
        Clocks::setDevice(Clocks::device() - 86400); // nothing waits longer for it
        server.skip(22);
        frame();
        // The unary plus turns each bool into an int, so that 0 or 1 is joined.
        EXPECT_EQ(concat(+isLit(gacha), +isLit(arena), +isLit(contests)), lit);
    }
}

TEST_F(HintBadges, TheLotteryLightsByItselfWhenItsFreeDrawIsDue) {
    The<PlayerLevel>().level = 11;
    The<PlayerShops>().SetBlackshipCountDown(30);
    const Ref<CUIHint> lottery = badge("type=eBlackshop");
    // After 22 seconds the countdown of 30 still runs; after 44 it is over. No update is called,
    // so the badge has to light on its own.
    for (const bool lit : {false, true}) {
        server.skip(22);
        frame();
        EXPECT_EQ(isLit(lottery), lit);
    }
}

TEST_F(HintBadges, TheArenasNewFightsCallAgainAfterMidnight) {
    The<PlayerLevel>().level = 9;
    // At level 9 this badge would be lit; having visited the arena keeps it dark until the date is
    // reset.
    The<PlayerVisit>()._newLobbyPvpclick = true;
    const Ref<CUIHint> contests = badge("type=ePvpAndAram");
    EXPECT_FALSE(isLit(contests));
    MainPlayer::Instance()->DateReset();
    settle();
    windows.UpdateAllHints(); // as the new day's counters do when they have come
    EXPECT_TRUE(isLit(contests));
}

TEST_F(HintBadges, CustomOnesObeyTheirOwnerAndHearOnlyWhatTheyListenTo) {
    const Ref<CUIHint> dot = badge("type=eCustom m_bBluelight");
    EXPECT_FALSE(isLit(dot));
    dot->onRefresh = noting("refreshed");
    dot->SetActiveType(true);
    // Registering twice must not refresh twice, so a single note is expected below, and the item
    // update must add none.
    for (int i = 0; i < 2; ++i) dot->Register(UpdateHintType::eFestival);
    windows.UpdateHint(UpdateHintType::eItem);
    windows.UpdateOneTypeHint(UpdateHintType::eFestival);
    EXPECT_EQ(takeNotes(), "refreshed");
    EXPECT_TRUE(isLit(dot));
    EXPECT_EQ(dot->object().get<Sprite>()->sprite(), "UI_blue");

    // A destroyed badge must have left the listeners, or the next two updates would still reach
    // it.
    dot->object().destroyNow();
    windows.UpdateOneTypeHint(UpdateHintType::eFestival);
    windows.UpdateHintUI(eCustom);
    EXPECT_EQ(takeNotes(), "");
}

TEST_F(HintBadges, ADueGiftUndoesItsOwnersHidingButNotTheTutorials) {
    The<PlayerSignIn>().SetFirstLogin(0);
    const Ref<CUIHint> dot = badge("type=eDailyLoginGift");
    // The owner's hiding lasts only until the next refresh while the gift is due.
    windows.HideHint(eDailyLoginGift, true);
    EXPECT_FALSE(isLit(dot));
    dot->Refresh();
    EXPECT_TRUE(isLit(dot));
    // The second argument marks the tutorial's hiding, which outlasts a refresh and ends only when
    // it is lifted with the same flag.
    dot->SetHide(true, true);
    dot->Refresh();
    EXPECT_FALSE(isLit(dot));
    dot->SetHide(false, true);
    EXPECT_TRUE(isLit(dot));
}

TEST_F(HintBadges, WhatItsOwnerHidesStaysHiddenAfterALesson) {
    const Ref<CUIHint> dot = badge("type=eCustom");
    dot->SetActiveType(true);
    dot->SetHide(true);
    // Both kinds of hiding are kept apart: lifting the tutorial's leaves the owner's in force, and
    // the badge returns once neither holds.
    dot->SetHide(true, true);
    dot->SetHide(false, true);
    EXPECT_FALSE(isLit(dot));
    dot->SetHide(false);
    EXPECT_TRUE(isLit(dot));
}

} // namespace
