#include "engine/assets/Preferences.h"
#include "game/data/CommonData.h"
#include "game/lobby/screen/UILobby.h"
#include "game/model/activities/ActivityShop.h"
#include "game/model/activities/TraceBackRecord.h"
#include "game/model/guild/MercenaryManager.h"
#include "game/model/messages/TalkManager.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/model/special/MineManager.h"
#include "game/rules/ShopRules.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"

namespace hints {
namespace {

MainPlayer& player() { return ThePlayer(); }
CommonData& data() { return TheTables(); }
std::string pvpCooldownKey() { return "PVPCDTime" + Main::PlayerUniqueLabel(); }
std::int64_t unixNow() { return truncateToInt64(Clocks::server()); }

bool drawIsDue() {
    int seconds = player().GemGachaCountDown();
    if (player().HasFreeGacha()) seconds = std::min(seconds, player().NormalGachaCountDown());
    if (seconds >= 1) TheWindows().SetGachaHintTimeStamp(seconds);
    return seconds < 1 || player().HasGemItemGacha() || player().HasVipItemGacha();
}

bool lotteryIsDue() {
    if (!player().HasFreeBlackship()) return false;
    const int seconds = player().BlackshipCountDown();
    if (seconds >= 1) TheWindows().SetBlackShipHintTimeStamp(seconds);
    return seconds < 1;
}

bool arenaCalls() {
    const double end = static_cast<double>(parseInteger(Preferences::text(pvpCooldownKey())).value_or(0));
    const int seconds = truncateToInt(end - unixNow());
    if (seconds >= 1) TheWindows().SetPVPHintTimeStamp(seconds);
    return player().ShowPvPHint ||
           (seconds < 1 && player().PVPCount < data().GetSettingInt("PVPCount") && player().HasUnlocked("PVP"));
}

bool mineIsDone() {
    const Ref<MinePerson> mine = player().mineManager->m_MinePerson;
    return mine && mine->m_bUsing && mine->MineTimeCountDown() < 1;
}

// Each hub calls for what its own cards lead to.

bool anyContestCalls() { return (arenaCalls() && !player()._newLobbyPvpclick) || player().IsFormationHint(); }

bool guildInstanceIsReady() {
    return player().HasUnlocked("Guild") && player().IsGuildInstance() && player().NowGuildID() != 0;
}

bool guildCalls() {
    return guildInstanceIsReady() || player().IsMercenaryHint() ||
           (data().IsVersionEnable(VersionControl::Battle_Market) && player().IsGuildBegging()) ||
           player().IsGuildGift();
}

bool mercenariesCall() {
    player().Mercenarys->hintupdate = false;
    return player().HasUnlocked("Guild") && player().IsMercenaryHint();
}

bool anyAdventureCalls(const List<int>& caves) {
    return CUIHint::getCaveHint(caves) || CUIHint::getExpedition() || player().IsEndlessHint() ||
           (player().HasUnlocked("Guild") && player().IsGuildInstance()) || player().IsGuildGift() ||
           player().IsAramHint() || mineIsDone();
}

bool topMenuCalls() {
    return player().IsMailHint() || CUIHint::getDailyGiftHint() || player().guidegiftstate == 0 ||
           player().activityQuestRecord->checkNotify() ||
           (UILobby::Instance() && UILobby::Instance()->checkUIActivityRedNotify());
}

bool bottomMenuCalls() {
    return player().IsQuestHintNoRefresh() || player().IsHeroHint() || player().IsTeamPowerHint() ||
           (player().IsEnchanceHint() && player().HasUnlocked("Enchance")) || guildInstanceIsReady() ||
           player().IsMercenaryHint();
}

bool anyShopHasNews() {
    const auto hasNews = [](int shop) { return shop != ShopIds::lottery && player().IsShopRed(shop); };
    return player().HasUnlocked("Shop") && std::ranges::any_of(data().mShopSettingTable.GetIDList(), hasNews);
}

bool returnRewardWaits() {
    const TraceBackRecord& record = *player().traceBackRecord;
    return record.IsGiftWaiting() || record.HasClaimable(TraceBackRecord::loginReward) ||
           record.HasClaimable(TraceBackRecord::chargeReward);
}

} // namespace
} // namespace hints

bool CUIHint::IsHintActive(HintType kind, const List<int>& param) {
    using enum HintType;
    MainPlayer& player = hints::player();
    CommonData& data = hints::data();
    const TalkManager& talk = *player.TalkInformation;
    switch (kind) {
    case eMenu: return player.HeroHint || player.QuestHint || player.IsMailHint() || player.IsSkinHint();
    case eHero: return player.IsHeroHint() || player.IsTeamPowerHint();
    case eQeust: return player.IsQuestHint();
    case eGacha: return hints::drawIsDue();
    case eMail: return player.IsMailHint();
    case ePvP: return hints::arenaCalls();
    case eHeroEquip: return !param.empty() && player.IsHeroEquipHint(param.front());
    case eDailyLoginGift: return getDailyGiftHint();
    case eAram: return player.IsAramHint();
    case eGuildTalk: return talk.GuildTalkHint || player.IsGuildBegging();
    case eBlackshop: return hints::lotteryIsDue();
    case eEnchance: return player.HasUnlocked("Enchance");
    case ePvpAndAram: return hints::anyContestCalls();
    case eExplore: return hints::anyAdventureCalls(param);
    case eCave: return getCaveHint(param);
    case eExpedition: return getExpedition();
    case eGuildInstance: return hints::guildInstanceIsReady() || player.IsGuildGift();
    case eGuildMercenary: return hints::mercenariesCall();
    case eGuideTalmoGift: return player.guidegiftstate == 0;
    case eFreeStamina: return player.IsFreeStamina();
    case eGuildBegging: return player.IsGuildBegging();
    case eEndlessLevel:
        return player.endlesscount != 0 && player.HasUnlocked("Dungeon") &&
               data.IsVersionEnable(VersionControl::Dungeon);
    case eWorldTalk: return talk.WorldTalkHint;
    case eTalk: return talk.WorldTalkHint || talk.GuildTalkHint || player.IsGuildBegging();
    case eSpecialGift: return player.PlayerLevelGiftData->isShowHint;
    case ePrivilege:
    case ePrivilegeLobby: return player.isPrivilegeHint;
    case eSubTopContronl: return hints::topMenuCalls();
    case eSubBotContronl: return hints::bottomMenuCalls();
    case eAllShop: return hints::anyShopHasNews();
    case eLegion: return player.IsChessBoardHint() || player.IsRelicHint();
    case eTraceBack: return hints::returnRewardWaits();
    case eGuild: return hints::guildCalls();
    case eIAP: return player.PlayerLevelGiftData->isShowHint || player.isPrivilegeHint;
    case eArena: return player.IsFormationHint();
    case eMinePerson: return hints::mineIsDone();
    case eActivityShop: return player.m_ActivityShop->IsActivityShopHint();
    case eFetterStage:
        return player.HasUnlocked("Fetter") && data.GetSettingInt("FetterStageCount") > data.getFetterUseCount();
    case eItemBag:
    case eItemBagInventory: return player.IsTreasureInItemBag();
    case eGoddness: return player.HasUnlocked("Goddess");
    case eRankingList:
    case eDragonSoul: return true;
    default: return false;
    }
}

bool CUIHint::getCaveHint(const List<int>& caves) {
    return hints::player().HasUnlocked("Cave") && std::ranges::any_of(caves, [](int cave) {
               return !hints::player().stageindex.contains(Game::BattleType::Cave) ||
                      CommonData::getCaveUseCount(cave) < CommonData::getCaveMaxCount(cave);
           });
}

bool CUIHint::getExpedition() {
    return hints::player().HasUnlocked("Expedition") &&
           hints::player().GetVIPService("ResetExpeditionCount") > hints::player().ResetExpeditionCount;
}

bool CUIHint::getDailyGiftHint() { return hints::player().FirstLogin() == 0 || hints::player().CheckGiftReissue(); }

void CUIHint::StorePvPCooldown(int secondsLeft) {
    Preferences::setText(hints::pvpCooldownKey(), concat(hints::unixNow() + secondsLeft));
    Preferences::save();
}
