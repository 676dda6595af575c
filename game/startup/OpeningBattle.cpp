#include "game/startup/OpeningBattle.h"

#include "engine/assets/Preferences.h"
#include "engine/scene/Scenes.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"

namespace {

constexpr int openingLevelID = 100001;
constexpr std::string_view openingBegunKey = "GoToTutorial";

Ref<Hero> LentHero(std::string_view setting) { return make<Hero>(TheTables().GetSettingInt(setting), 1, 1, 1); }

} // namespace

bool OpeningBattle::IsAhead() {
    return Preferences::integer("NewGuideFightingEnd") != 1 && Scenes::exists(BattleInfo::FightingScene);
}

bool OpeningBattle::WasInterrupted() { return Preferences::integer(openingBegunKey) == 1; }

void OpeningBattle::Start(Moment moment) {
    BattleInfo& battle = *BattleInfo::Instance();
    battle.SpecialHero = LentHero("NewGuideHero");
    battle.SpecialHero2 = LentHero("NewGuideHero2");
    battle.SpecialHero3 = LentHero("NewGuideHero3");
    battle.IsNewGuide = true;
    battle.levelID = battle.dungeonID = openingLevelID;
    battle.isLeaveToLogin = moment == Moment::beforeServerLogin;
    if (battle.isLeaveToLogin) {
        Preferences::setInteger(openingBegunKey, 1);
        Preferences::save();
    }
    BattleInfo::ToFightingScene();
}
