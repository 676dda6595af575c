#include "game/model/player/PlayerLevel.h"

#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/messages/MailBadges.h"
#include "game/model/messages/PushNotification.h"
#include "game/model/player/MainPlayer.h"
#include "game/rules/LevelRules.h"
#include "game/session/Main.h"

namespace {

GUtTableKey1<int>& UserTable() { return TheTables().mUserLevelTable; }

} // namespace

void PlayerLevel::SetLevel(int newLevel) {
    Owner().SettleRecovery();
    level = newLevel;
    PushNotification::Instance()->checkFullStaminaNotify();
    Badges::Announce(UpdateHintType::ePlayerLevel);
}

unsigned PlayerLevel::MaxEXP() const { return UserTable().GetValue(level, "EXP", 0u); }

int PlayerLevel::HeroMaxLevel() const { return UserTable().GetValue(level, "HeroMaxLevel", 0); }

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
        ReloadMailBadges();
}
