#include "game/model/battle/BattleInfo.h"

#include "engine/scene/Scenes.h"
#include "game/data/CommonData.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/model/ModelRequest.h"
#include "game/model/heroes/Hero.h"

DESCRIBE(BattleInfo, ("private"), levelID, dungeonID, roomID, SpecialHero, SpecialHero2, SpecialHero3, IsNewGuide,
         isLeaveToLogin, inBattle, LevelPower, ForceRate, heroForce, exDifficulty, m_aramDifficulty, e_aramDifficulty,
         PVPrank, PvPCDtimer, PVPLog, PVPOpponentData, itemlist)

int BattleInfo::getStageID(int levelID) { return levelID >= 100'000 && levelID < 10'000'000 ? levelID / 100 : levelID; }

int BattleInfo::getLevelBattleNumber(int levelID) {
    return TheTables().mLevelGroupTable.GetValue(getStageID(levelID), "Type", 0);
}

Game::BattleType BattleInfo::getLevelBattleType(int levelID) {
    using enum Game::BattleType;
    switch (levelID) {
    case 0: return None;
    case 90021:
    case 90022:
    case 90047: return ARAM;
    case 90013: return PVP;
    case 90031: return PVP2;
    case 90032: return PVP3;
    case 90039: return Mine;
    case 90040: return PVP4;
    case 100001: return Opening;
    case 1000001: return WorldBoss;
    case 1100001: return NationalWars;
    default: return static_cast<Game::BattleType>(getLevelBattleNumber(levelID));
    }
}

int BattleInfo::CalcDifficulty(int oldID, int difficulty) {
    using Game::MonsterInfo;
    if (difficulty < 1) return oldID;
    if (oldID < MonsterInfo::TypeCode) return -1;
    return oldID - oldID % MonsterInfo::TypeCode + difficulty * MonsterInfo::DifficultyCode +
           MonsterInfo::GetNewMonsterTableKey(oldID);
}

int BattleInfo::CalcARAMDifficulty(int oldID, CampType camp) const {
    if (camp == CampType::PcCamp) return CalcDifficulty(oldID, m_aramDifficulty);
    return camp == CampType::EnemyCamp ? CalcDifficulty(oldID, e_aramDifficulty) : oldID;
}

void BattleInfo::ToFightingScene() { Scenes::load(FightingScene); }

void BattleInfo::CheckReStart(const Completion& action) {
    const auto read = [](const CJsonValue& reply) {
        if (!reply.GetMap().empty()) logWarning("An unfinished battle can't be resumed: ", reply.ToString());
    };
    ModelRequest::Loader("fighting/checkrestart").Send(read, action);
}
