#include "game/startup/OpeningBattle.h"

#include "engine/assets/Preferences.h"
#include "game/battle/flow/tutorial/ZephTutorialState.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/session/Main.h"

namespace {

constexpr std::string_view openingBegunKey = "GoToTutorial";

/// Leaving the battle removes it.
std::string PromiseKey() { return concat(openingBegunKey, Main::PlayerUniqueLabel()); }

Ref<Hero> LentHero(std::string_view setting) { return make<Hero>(TheTables().GetSettingInt(setting), 1, 1, 1); }

} // namespace

bool OpeningBattle::IsAhead() { return Preferences::integer("NewGuideFightingEnd") != 1; }

bool OpeningBattle::WasInterrupted() { return Preferences::integer(openingBegunKey) == 1; }

void OpeningBattle::Promise() {
    Preferences::setInteger(PromiseKey(), 1);
    Preferences::save();
}

bool OpeningBattle::IsPromised() { return Preferences::has(PromiseKey()); }

void OpeningBattle::Start(Moment moment) {
    ZephTutorialState::DeleteSave();
    BattleInfo& battle = *BattleInfo::Instance();
    battle.BeginMode(BattleInfo::openingLevelID, {}); // another account may have fought in this session
    battle.SpecialHero = LentHero("NewGuideHero");
    battle.SpecialHero2 = LentHero("NewGuideHero2");
    battle.SpecialHero3 = LentHero("NewGuideHero3");
    battle.IsNewGuide = true;
    battle.isLeaveToLogin = moment == Moment::beforeServerLogin;
    if (battle.isLeaveToLogin) {
        Preferences::setInteger(openingBegunKey, 1);
        Preferences::save();
    }
    BattleInfo::ToFightingScene();
}
