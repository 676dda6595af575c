#include "game/ui/screens/heroes/detail/UIHeroData.h"

#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/PlayerGrowth.h"
#include "game/model/player/growth/PlayerHeroHints.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/player/money/PlayerWallet.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/screens/heroes/bonds/UIHeroDataFetter.h"
#include "game/ui/screens/heroes/cards/UIHeroDataCard.h"
#include "game/ui/screens/heroes/detail/UIHeroDataSkill.h"

namespace {

/// How long raised skills wait for the player's next tap.
constexpr double patienceSeconds = 10;

void CountSkillLevels(int heroID, int levels) {
    Player& player = ThePlayer();
    const Ref<Hero> hero = player.GetHeroByID(heroID);
    hero->RefreshPower();
    player.fnUpdateUI();
    player.QuestUseSystem(QuestSystem::SkillLevelUp, levels);
    player.QuestHeroPower(*hero);
}

void SendTalents(const TalentChanges& changes, const Action& then) {
    if (changes.empty()) then.callIfSet();
    else The<PlayerHeroes>().Talent(changes, then);
}

} // namespace

void UIHeroData::update() {
    ShowSkillPoints();
    // The device may fall asleep without a word.
    if (!SkillLevelUp.empty() && !Connecting && Clocks::real() > m_lastRaise + patienceSeconds) SendSkillUp({});
}

int UIHeroData::UsedSkillPoint() const {
    int points = 0;
    for (const auto& [slot, levels] : SkillLevelUp) points += levels;
    return points;
}

int UIHeroData::SkillLevel(int index) const { return m_Hero->m_iSkillLevel[index] + UsedSkillPointBySlot(index + 1); }

int UIHeroData::SkillCost(int index) const {
    return TheTables().mSkillCostTable.GetValue(SkillLevel(index), concat("SkillCost", index + 1), 0);
}

bool UIHeroData::IsSkillLevelUp(int index, bool onlyCheckLevel) const {
    if (!onlyCheckLevel && (SkillPoint < 1 || !CanPay(SkillCost(index)))) return false;
    return !m_bDemo && SkillLevel(index) < m_Hero->MaxSkillLevel();
}

void UIHeroData::AddSkillLevel(int index, int levels) {
    UsedSkillCost += SkillCost(index);
    SkillLevelUp[index + 1] += levels;
    m_lastRaise = Clocks::real();
    ShowWaitingPower();
    SkillHint->Refresh();
    if (UsedSkillPoint() == SkillPoint) SendSkillUp({});
}

void UIHeroData::ShowWaitingPower() {
    HeroCardUI->SetPowerLabel(m_Hero->GetPowerAddTempSkill(UsedSkillPoint()), m_Hero->GetOtherAddPower());
}

void UIHeroData::_UpdateSkillPoint() {
    Player& player = ThePlayer();
    SkillPoint = The<PlayerResources>().SkillPoint();
    if (SPState == SkillPointState::NotShow) return;
    SPState = SkillPoint >= player.GetVIPService("SkillPointLimit") ? SkillPointState::Full : SkillPointState::Normal;
}

int UIHeroData::SkillPointCountDown() const {
    if (SPState != SkillPointState::Normal) return 0;
    return std::max(
        truncateToInt((The<PlayerResources>().SkillPointTime() - ServerClock::ServerUtcTime()).totalSeconds()), 0);
}

int UIHeroData::GetTalentValue(int slot) const {
    const List<int> choices = talentDataCache.valueOr(m_Hero->m_iHeroID).valueOr(slot);
    return choices.empty() ? m_Hero->m_iTalent[slot] : choices.back();
}

void UIHeroData::OnTalentChange(int slot, int talentValue) {
    talentDataCache[m_Hero->m_iHeroID][slot].add(talentValue);
    m_Hero->m_iTalent[slot] = talentValue;
    TalentHint->SetActiveType(!m_bDemo && The<PlayerHeroHints>().IsTalentHint(*m_Hero));
}

int UIHeroData::CoinCost() const { return UsedSkillCost + UsedTalentCost + The<PlayerWallet>().fetterCoin; }

bool UIHeroData::CanPay(std::int64_t coins) const { return ThePlayer().Coin() >= coins + CoinCost(); }

bool UIHeroData::CheckCoins(std::int64_t coins) {
    if (CanPay(coins)) return true;
    CUIManager::ShowNoCoinDialog(this);
    return false;
}

// The reply may come when the window has gone.
void UIHeroData::SendSkillUp(const Action& onFinished) {
    const bool isOnItsWay = m_skillReport != nullptr;
    if (SkillLevelUp.empty() && !isOnItsWay) return;
    if (!isOnItsWay) m_skillReport = make<SkillReport>();
    if (onFinished) m_skillReport->onTaken += onFinished;
    if (isOnItsWay) return;

    Dictionary<int, int> newLevels;
    for (const auto& [slot, levels] : SkillLevelUp) newLevels[slot] = SkillLevel(slot - 1);
    const auto taken = [this, heroID = m_Hero->m_iHeroID, levels = UsedSkillPoint(), report = m_skillReport] {
        CountSkillLevels(heroID, levels);
        m_skillReport = nullptr;
        if (IsOpen()) OnSkillsTaken();
        report->onTaken();
    };
    The<PlayerGrowth>().HeroSkillUp(m_Hero->m_iHeroID, newLevels, {this, taken});
}

void UIHeroData::OnSkillsTaken() {
    SkillLevelUp.clear();
    UsedSkillCost = 0;
    SPState = SkillPointState::Normal;
    _UpdateSkillPoint();
    if (SkillUI) SkillUI->RefreshSkills(m_Hero);
}

void UIHeroData::SendFetterLevelUp() { ThePlayer().fetterManager->SendLevelUp(); }

void UIHeroData::SendTalentValue() { SendTalents(TakeTalentChanges(), {}); }

TalentChanges UIHeroData::TakeTalentChanges() {
    UsedTalentCost = 0;
    return std::exchange(talentDataCache, {});
}

// Each reply changes the balance of coins, so the three kinds go one after another.
void UIHeroData::ReportChanges(const Action& then) {
    if (IsPlayerGone()) return;
    if (FetterUI) FetterUI->ReportEquipped();
    // An open window keeps its talents until their turn, so that quitting meanwhile still sends them.
    Action sendTalents{this, [this, then] { SendTalents(TakeTalentChanges(), then); }};
    if (!IsOpen()) sendTalents = {nullptr, [talents = TakeTalentChanges(), then] { SendTalents(talents, then); }};
    const Action sendBonds{
        nullptr, [sendTalents] { ThePlayer().fetterManager->SendLevelUp(Completion::Regardless(sendTalents)); }};
    if (SkillLevelUp.empty() && !m_skillReport) return sendBonds();
    SendSkillUp(sendBonds);
    // Nothing more can be added to them, and the reply will find no window to clear them in.
    if (!IsOpen()) SkillLevelUp.clear();
}

// For the end of the app, which sees no reply.
void UIHeroData::ReportAtOnce() {
    if (FetterUI) FetterUI->ReportEquipped();
    SendSkillUp({});
    SendFetterLevelUp();
    SendTalentValue();
}

void UIHeroData::LeaveFor(const Action& step) {
    if (Connecting) return;
    ReportChanges({this, [this, step] {
                       if (IsOpen()) step();
                   }});
}
