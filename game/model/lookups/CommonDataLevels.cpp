#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/data/rows/ArenaScoreTable.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/FContentTable.h"
#include "game/data/rows/FTutorialTable.h"
#include "game/data/rows/LevelFightData.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/data/rows/RoundInfo.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/model/battle/BattleInfo.h"

const List<int>& CommonData::LevelsOfStage(int stageID) {
    static const List<int> none;
    const List<int>* levels = m_levelsByStage
                                  .Get(mLevelTable,
                                       [this](Dictionary<int, List<int>>& byStage) {
                                           for (const int levelID : mLevelTable.GetIDList())
                                               byStage[BattleInfo::getStageID(levelID)].add(levelID);
                                       })
                                  .find(stageID);
    return levels ? *levels : none;
}

int CommonData::GetLevelIDByOrder(int group, int order) {
    const std::string orderText = concat(order);
    for (const int levelID : LevelsOfStage(group))
        if (mLevelTable.GetValue(levelID, "LevelOrder", "") == orderText) return levelID;
    return 0;
}

std::string CommonData::getSimpleLevelName(int LevelID, bool title) {
    const std::string name = Translations::text(mLevelTable.GetValue(LevelID, "LevelTipID", ""));
    switch (title ? BattleInfo::getLevelBattleType(LevelID) : Game::BattleType::None) {
    case Game::BattleType::Normal: return concat(Translations::text("UI20023"), " ", name);
    case Game::BattleType::Elite: return concat(Translations::text("UI20024"), " ", name);
    default: return name;
    }
}

TableContent CommonData::getEnemyID(int levelID, int slot) {
    const int dungeon = mDungeonGroup.GetValue(levelID, 0, "Dungeon", 0);
    const bool isExpedition = BattleInfo::getLevelBattleType(levelID) == Game::BattleType::Expedition;
    for (int n = 1; const TableRow round = mRoundTable.Row(Game::RoundInfo::MakeID(dungeon, n)); ++n) {
        for (const TableRow& enemy : mEnemyTable.GetDataList(round.Get<std::int64_t>("Group", 0))) {
            if (enemy.Get(isExpedition ? "MonsterIcon_expedition" : "MonsterIcon", 0) != slot) continue;
            return {{"MonID", enemy.Get("MonsterID", "")},
                    {"MonName", "M" + enemy.Get("ContentID", "")},
                    {"MonTip", enemy.Get("ContentTipID", "")}};
        }
    }
    return {};
}

Game::LevelFightData CommonData::GetLevelFightData(int levelID) {
    if (!mLevelTable.HasKey(levelID)) DebugFight::LogError(levelID, " is not exist .");
    return Game::LevelFightData(levelID);
}

Ref<Game::MonsterInfo> CommonData::GetMonsterInfo(int monsterID, int skillGroupID) {
    return make<Game::MonsterInfo>(monsterID, skillGroupID, *this);
}

void CommonData::AddEnemyInfos(std::int64_t groupID, List<Ref<Game::EnemyInfo>>& enemyInfos) {
    enemyInfos.append(mEnemyTable.MakeRecords<Game::EnemyInfo>(groupID));
}

List<Ref<FTutorialTable>> CommonData::GetFTutorial(int id) { return mFTutorialTable.MakeRecords<FTutorialTable>(id); }

List<Ref<FContentTable>> CommonData::GetFContents(int id) { return mFContentTable.MakeRecords<FContentTable>(id); }

bool CommonData::TryGetRoundRandomDatas(int id, List<RoundRandomData>& roundRandomDatas) {
    roundRandomDatas = mRoundRandomDataTable.MakeRecords<RoundRandomData>(id);
    return !roundRandomDatas.empty();
}

bool CommonData::TryGetArenaScoreTables(int levelID, List<ArenaScoreTable>& arenaScoreTables) {
    arenaScoreTables = mArenaScore.MakeRecords<ArenaScoreTable>(levelID);
    return !arenaScoreTables.empty();
}
