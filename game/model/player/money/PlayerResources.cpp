#include "game/model/player/money/PlayerResources.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/messages/PushNotification.h"
#include "game/model/player/MainPlayer.h"
#include "game/rules/StaminaOffer.h"
#include "game/session/ServerClock.h"

namespace {

using Rule = Recovering::Rule;

Rule RuleOfSettings(std::string_view maximum, std::string_view period) {
    return {TheTables().GetSettingInt(maximum), TheTables().GetSettingInt(period)};
}

Rule BossRule() { return RuleOfSettings("MaxWorldBossStamina", "BossStaminaRecoveryTime"); }

Rule NationalWarsRule() { return RuleOfSettings("MaxNationalWarsStamina", "NationalWarsStaminaRecoveryTime"); }

Rule FreeStaminaRule() { return RuleOfSettings("MaxFreeStamina", "FreeStaminaRecoveryTime"); }

/// The level's maximum only ends the recovery. Nothing at all takes the stamina past this one.
int StaminaCap() { return TheTables().GetSettingInt("MaxStamina"); }

Recovering FromReply(std::int64_t amount, int seconds) { return {truncateToInt(amount), Clocks::server() + seconds}; }

int AmountNow(Recovering& resource, Rule rule) {
    resource.CatchUp(rule, Clocks::server());
    return resource.amount;
}

int NextPointIn(Recovering& resource, Rule rule) {
    AmountNow(resource, rule);
    return resource.CountDown(rule, Clocks::server());
}

int FullIn(Recovering& resource, Rule rule) {
    AmountNow(resource, rule);
    return resource.SecondsToFull(rule, Clocks::server());
}

bool FitsUnderCap(std::int64_t total, int cap, bool showMessage) {
    if (total > cap && showMessage) Tell(Translations::text("UI1010"));
    return total <= cap;
}

} // namespace

Rule PlayerResources::StaminaRule() const {
    CommonData& data = TheTables();
    return {data.mUserLevelTable.GetValue(Owner().Level(), "MaxStamina", 0), data.GetSettingInt("StaminaRecoveryTime")};
}

unsigned Player::Stamina() {
    PlayerResources& resources = Owner();
    if (resources.stamina.CatchUp(resources.StaminaRule(), Clocks::server()) > 0) fnUpdateUI();
    return resources.stamina.amount;
}

unsigned PlayerResources::noUpdateStamina() { return AmountNow(stamina, StaminaRule()); }

void Player::SetStamina(unsigned amount, int seconds) {
    PlayerResources& resources = Owner();
    const auto exactAmount = [&] { return resources.stamina.ExactAmount(resources.StaminaRule(), Clocks::server()); };
    // A point that the server has counted a moment before the client, or after it, hides none that was used.
    const double before = exactAmount();
    resources.CorrectStamina(amount, seconds);
    const int used = roundHalfAway(before - exactAmount());
    if (used > 0) QuestUseSystem(QuestSystem::UseStamina, used);
}

void PlayerResources::CorrectStamina(unsigned amount, int seconds) {
    stamina = FromReply(amount, seconds);
    PushNotification::Instance()->checkFullStaminaNotify();
    Owner().fnUpdateUI();
}

void PlayerResources::AddStamina(int points) {
    const int before = AmountNow(stamina, StaminaRule());
    stamina.Add(std::min(points, std::max(0, StaminaCap() - before)), StaminaRule(), Clocks::server());
    if (stamina.amount < before) Owner().QuestUseSystem(QuestSystem::UseStamina, before - stamina.amount);
    PushNotification::Instance()->checkFullStaminaNotify();
}

int PlayerResources::StaminaTime() {
    return AmountNow(stamina, StaminaRule()) > StaminaRule().maximum ? 0 : stamina.SecondsToNextPoint(Clocks::server());
}

int PlayerResources::StaminaCountDown() { return NextPointIn(stamina, StaminaRule()); }

int PlayerResources::AllStaminaCountDown() { return FullIn(stamina, StaminaRule()); }

bool PlayerResources::CheckStamina(int added, bool showMessage) {
    return FitsUnderCap(std::int64_t{noUpdateStamina()} + added, StaminaCap(), showMessage);
}

int PlayerResources::CheckConSumeStamina(int staminaPerItem, int amount) {
    const int room = std::max(0, StaminaCap() - AmountNow(stamina, StaminaRule()));
    return staminaPerItem > 0 ? std::min(amount, room / staminaPerItem) : amount;
}

StaminaOffer PlayerResources::NextStaminaOffer() const {
    return StaminaOffer::After(Owner().stamina_recovery_count, Owner().VIP(), TheTables());
}

void PlayerResources::BuyStamina(const Completion& done) {
    ModelRequest("player/buystamina", ValueMap{{"times", concat(NextStaminaOffer().buy_stamina_time)}})
        .Send(this, &PlayerResources::ReadStaminaPurchase, done);
}

void PlayerResources::ReadStaminaPurchase(const CJsonValue& reply) {
    MainPlayer& player = Owner();
    if (reply.ContainsAll({"stamina", "staminaTime"}))
        player.SetStamina(reply.Get<unsigned>("stamina"), reply.Get<int>("staminaTime"));
    player.stamina_recovery_count = reply.Get("count", player.stamina_recovery_count);
    player.ReadGems(reply);
    player.fnUpdateUI();
    player.QuestUseSystem(QuestSystem::BuyStamina, 1);
}

unsigned PlayerResources::noUpdateBossStamina() { return AmountNow(bossStamina, BossRule()); }

void PlayerResources::SetBossStamina(unsigned amount, int seconds) {
    bossStamina = FromReply(amount, seconds);
    fnUpdateBossUI();
}

int PlayerResources::BossStaminaCountDown() { return NextPointIn(bossStamina, BossRule()); }

int PlayerResources::AllBossStaminaCountDown() { return FullIn(bossStamina, BossRule()); }

bool PlayerResources::CheckBossStamina(int added, bool showMessage) {
    return FitsUnderCap(std::int64_t{noUpdateBossStamina()} + added, BossRule().maximum, showMessage);
}

unsigned PlayerResources::noUpdateNationalWarsStamina() { return AmountNow(nationalWarsStamina, NationalWarsRule()); }

void PlayerResources::SetNationalStamina(unsigned amount, int seconds) {
    nationalWarsStamina = FromReply(amount, seconds);
    fnUpdateNationalWarsUI();
}

int PlayerResources::NationalWarsStaminaCountDown() { return NextPointIn(nationalWarsStamina, NationalWarsRule()); }

int PlayerResources::AllNationalWarsStaminaCountDown() { return FullIn(nationalWarsStamina, NationalWarsRule()); }

bool PlayerResources::CheckNationalWarsStamina() {
    const bool isEmpty = noUpdateNationalWarsStamina() == 0;
    if (!isEmpty) Alert(Translations::text("UI440607"));
    return isEmpty;
}

int PlayerResources::AddNationalWarsStamina() {
    return NationalWarsRule().maximum - AmountNow(nationalWarsStamina, NationalWarsRule());
}

void PlayerResources::CostNationalStaminaOne() {
    nationalWarsStamina.Add(-1, NationalWarsRule(), Clocks::server());
    fnUpdateNationalWarsUI();
}

Rule PlayerResources::SkillPointRule() const {
    const int vip = Owner().VIP();
    return {MainPlayer::GetVIPService(vip, "SkillPointLimit"), MainPlayer::GetVIPService(vip, "SkillRecoveryTime")};
}

int PlayerResources::SkillPoint() { return AmountNow(skillPoints, SkillPointRule()); }

void PlayerResources::SetSkillPoint(int amount, int seconds) {
    skillPoints = FromReply(amount, seconds);
    PushNotification::Instance()->checkFullSkillNotify();
}

DateTime PlayerResources::SkillPointTime() const { return ServerClock::ToUtcTime(skillPoints.nextPointTime); }

int PlayerResources::AllSkillPointCountDown() { return FullIn(skillPoints, SkillPointRule()); }

bool PlayerResources::IsSkillPointFull(int added) {
    const Rule rule = SkillPointRule();
    return std::int64_t{AmountNow(skillPoints, rule)} + added >= rule.maximum && Owner().HasUnlocked("Skill");
}

int PlayerResources::FreeStaminaAmount() { return AmountNow(free_stamina, FreeStaminaRule()); }

void PlayerResources::SetFreeStamina(int packs, int seconds) { free_stamina = FromReply(packs, seconds); }

int PlayerResources::FreeStaminaCountDown(bool recount) {
    return recount ? NextPointIn(free_stamina, FreeStaminaRule())
                   : free_stamina.CountDown(FreeStaminaRule(), Clocks::server());
}

void PlayerResources::LoadFreeStaminaRecord(const Completion& done) {
    ModelRequest::Loader("quest/freestaminarecord")
        .Send([this](const CJsonValue& reply) { FreeStaminaRecord = CJsonValue::Integers(reply.Root()); }, done);
}

void PlayerResources::AnnounceRecovery() {
    const bool wereFull = std::exchange(m_skillPointsWereFull, IsSkillPointFull());
    if (m_skillPointsWereFull && !wereFull) Badges::AnnounceToListeners(UpdateHintType::eSkillPoint);
    const bool hadPack = std::exchange(m_hadFreeStamina, IsFreeStamina());
    if (!m_hadFreeStamina || hadPack) return;
    Badges::Refresh(HintType::eFreeStamina);
    Badges::AnnounceToListeners(UpdateHintType::eActivityQuest);
}

// Less stamina than before is no use of it here: the server has counted whatever happened.
void PlayerResources::ReadResources(const CJsonValue& profile) {
    stamina = FromReply(profile.Get<unsigned>("stamina"), profile.Get<int>("staminaTime"));
    SetBossStamina(profile.Get<unsigned>("boss_stamina"), profile.Get<int>("boss_stamina_time"));
    SetNationalStamina(profile.Get<unsigned>("nationalWars_stamina"), profile.Get<int>("nationalWars_stamina_time"));
    SetSkillPoint(profile.Get<int>("skillPoint"), profile.Get<int>("skillPointTime"));
    SetFreeStamina(profile.Get<int>("freeStamina"), profile.Get<int>("freeStaminaTime"));
}

void PlayerResources::SettleRecovery() {
    stamina.Add(0, StaminaRule(), Clocks::server());
    skillPoints.Add(0, SkillPointRule(), Clocks::server());
}
