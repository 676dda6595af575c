#include "game/model/player/PlayerLevel.h"

#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/messages/PushNotification.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/store/VipDailyInfo.h"
#include "game/rules/LevelRules.h"
#include "game/session/Main.h"

namespace {

GUtTableKey1<int>& UserTable() { return TheTables().mUserLevelTable; }

GUtTableKey1<int>& VipTable() { return TheTables().mVIPTable; }

void RefreshMailBadges() {
    Badges::Refresh(HintType::eMail);
    Badges::Refresh(HintType::eMenu);
}

} // namespace

void PlayerLevel::SetLevel(int newLevel) {
    Owner().SettleRecovery();
    level = newLevel;
    PushNotification::Instance()->checkFullStaminaNotify();
    Badges::Announce(UpdateHintType::ePlayerLevel);
}

unsigned PlayerLevel::MaxEXP() const { return UserTable().GetValue(level, "EXP", 0u); }

int PlayerLevel::HeroMaxLevel() const { return UserTable().GetValue(level, "HeroMaxLevel", 0); }

bool PlayerLevel::HasUnlocked(std::string_view feature) const { return TheTables().IsSystemOpen(level, feature); }

void PlayerLevel::AddExp(unsigned exp) { AddExp(exp, TheTables().GetSettingInt("MaxLevel")); }

void PlayerLevel::AddExp(unsigned exp, int maxLevel) {
    const ExpGain gain = CalculateExp(level, maxLevel, experience, exp);
    experience = gain.exp;
    if (gain.levelsGained == 0) return;
    SetLevel(level + gain.levelsGained);
    for (int reached = level - gain.levelsGained + 1; reached <= level; ++reached) FetchLevelUpMail(reached);
}

PlayerLevel::ExpGain PlayerLevel::CalculateExp(int fromLevel, int maxLevel, unsigned exp, unsigned addedExp) {
    const LevelAndExp reached = AfterPlayerExp(UserTable(), {fromLevel, exp}, addedExp, maxLevel);
    return {reached.level - fromLevel, static_cast<unsigned>(reached.exp),
            UserTable().GetValue(reached.level, "EXP", 0u)};
}

void PlayerLevel::FetchLevelUpMail(int reachedLevel) {
    if (Main::Instance()->ActivityManager->IsAnyActivityActive(ActivityList::LevelUP, 0, reachedLevel))
        Owner().LoadMailBox(RefreshMailBadges);
}

void PlayerLevel::SetChargeMoney(int total) { SetVipTotal(charge_money, total); }

void PlayerLevel::SetVIPExp(int total) { SetVipTotal(vip_exp, total); }

void PlayerLevel::SetVipTotal(int& field, int total) {
    Owner().SettleRecovery();
    field = total;
    PushNotification::Instance()->checkFullSkillNotify();
    Badges::Announce(UpdateHintType::ePlayerChargeMoney);
}

int PlayerLevel::makeVIP(int charge) { return VipLevelOf(VipTable(), charge); }

int PlayerLevel::MaxVIPLevel() { return VipTable().Count() - 1; }

bool PlayerLevel::IsMaxVIP() const {
    return std::ranges::all_of(VipTable().GetIDList(),
                               [this](int vip) { return GetVIPService(vip, "Charge") <= vip_exp; });
}

template<class T> T PlayerLevel::GetVIPService(int vipLevel, std::string_view service) {
    return VipTable().GetValue(vipLevel, service, T());
}
template int PlayerLevel::GetVIPService(int, std::string_view);
template float PlayerLevel::GetVIPService(int, std::string_view);
template std::string PlayerLevel::GetVIPService(int, std::string_view);

bool PlayerLevel::IsMaxVIPService(std::string_view service) const {
    return GetVIPService(service) == GetVIPService(MaxVIPLevel(), service);
}

int PlayerLevel::GetVIPServiceLevel(std::string_view service, int value) {
    const int* first = VipTable().GetIDList().findIf([&](int vip) { return GetVIPService(vip, service) > value; });
    return first ? *first : -1;
}

void PlayerLevel::GetStoreVipInfo(const Completion& done) {
    ModelRequest("player/getVip").Send(this, &PlayerLevel::ReadVipPacks, done);
}

void PlayerLevel::RefreshVipPacks(const Completion& done) {
    ModelRequest("player/getVip", ValueMap{{"vipid", "1"}}).InBackground().Send(this, &PlayerLevel::ReadVipPacks, done);
}

// "vip" is a text that holds {"pack": "taken today:days left"}.
Result<> PlayerLevel::ReadVipPacks(const CJsonValue& reply) {
    const CJsonValue states(reply.Get("vip", ""));
    if (!states.Root().isMap() && !states.Root().isList()) return ModelRequest::Lacks("the packs");
    Dictionary<int, Ref<VipDailyInfo>> packs;
    int days = 0;
    for (const auto& [pack, state] : CJsonValue::Numbered(states.Root())) {
        const List<std::string> numbers = split(state.text(), ":");
        if (numbers.size() != 2 || !parseInt(numbers[0]) || !parseInt(numbers[1]))
            return ModelRequest::Lacks(concat("the state of pack ", pack));
        days = *parseInt(numbers[1]);
        packs[pack] = make<VipDailyInfo>(pack, days, *parseInt(numbers[0]));
    }
    VipDailyGift = std::move(packs);
    VIPDays = days;
    return {};
}
