#include "game/model/quests/QuestProgress.h"

#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerCounters.h"
#include "game/model/player/PlayerProfile.h"
#include "game/model/player/PlayerStages.h"
#include "game/model/player/PlayerTrials.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/quests/QuestRecord.h"
#include "game/model/relics/RelicRecord.h"

namespace {

template<class Heroes, class P> int CountHeroes(const Heroes& heroes, P counts) {
    int count = 0;
    for (const Ref<Hero>& hero : heroes) count += counts(*hero);
    return count;
}

/// Of the hero, or of the strongest for id 0.
int BestHeroPower(Player& player, int heroID) {
    int best = 0;
    for (const Ref<Hero>& hero : player.Heros->GetActiveHeroLists())
        if (heroID == 0 || hero->m_iHeroID == heroID) best = std::max(best, hero->Power());
    return best;
}

int RelicRank(const Relic& relic) { return TheTables().mItemTable.GetValue(relic.itemID, "Item_Rank", 0); }

int RelicValue(Player& player, QuestType type, int param) {
    Dictionary<int, int> byPosition;
    for (const auto& [position, relic] : player.relicRecord->record)
        byPosition[position] = type == QuestType::relicLevel  ? relic->level
                               : type == QuestType::relicStar ? relic->star
                                                              : RelicRank(*relic);
    return QuestRules::RelicValue(type, param, byPosition);
}

/// For the reports that only say that it is time to look at the player.
int StandingOf(const QuestCondition& target) {
    Player& player = ThePlayer();
    switch (const auto type = static_cast<QuestType>(target.m_iType)) {
    case QuestType::HadStarHero:
        return CountHeroes(player.Heros->GetHeroLists(),
                           [&](const Hero& hero) { return hero.m_iStar > target.m_iParam; });
    case QuestType::HeroPower: return BestHeroPower(player, target.m_iParam);
    case QuestType::AramBreak: return The<PlayerStages>().GetStagePassCountByType(Game::BattleType::ARAMStory);
    default: return QuestProgress::PresentValue(type, target.m_iParam);
    }
}

} // namespace

int QuestProgress::AfterReport(const QuestCondition& target, int progress, const ProgressReport& report) {
    return QuestRules::AfterReport(target, progress, report, StandingOf);
}

int QuestProgress::PresentValue(QuestType type, int param) {
    Player& player = ThePlayer();
    PlayerStages& stages = The<PlayerStages>();
    PlayerTrials& trials = The<PlayerTrials>();
    PlayerCounters& counters = The<PlayerCounters>();
    switch (type) {
    case QuestType::QuestFinished: {
        const Ref<Quest> quest = player.questrecord->m_Quest.valueOr(param);
        return quest ? quest->m_iFinishTime : 0;
    }
    case QuestType::PlayerLevel: return player.Level();
    case QuestType::ChargeMoney: return param == 0 ? player.ChargeMoney() : 0;
    case QuestType::VIPLevel: return player.VIP() == param;
    case QuestType::StageRecord: return player.GetStageRecordData(param, "Clear");
    case QuestType::StageTypeRecord: {
        int clears = 0;
        for (const int stageType : QuestRules::StageTypesOf(param))
            clears += stages.GetStageClearCountByType(concat(stageType));
        return clears;
    }
    case QuestType::FullStarStageCount:
        return param == 1 || param == 2 ? stages.GetStageRankCountByType(3, param == 1 ? "10" : "11") : 0;
    case QuestType::CharacterMainAttrCount:
        return CountHeroes(player.Heros->GetActiveHeroLists(), [param](const Hero& hero) {
            return param == 0 || static_cast<int>(hero.m_HeroData.m_eMainAttr) == param;
        });
    case QuestType::CharacterRankCount:
        return CountHeroes(player.Heros->GetHeroLists(), [param](const Hero& hero) { return hero.m_iRank >= param; });
    case QuestType::CharacterLevel: {
        const Ref<Hero> hero = player.GetHeroByID(param);
        return hero ? hero->m_iLevel : 0;
    }
    case QuestType::HadHero: return player.GetHeroByID(param) != nullptr;
    case QuestType::GetItem:
    case QuestType::UseItem: return player.GetItemAmountByID(param);
    case QuestType::ArenaBestRank: return The<PlayerProfile>().PVPHighestRank();
    case QuestType::ExpeditionLevel: return trials.ExpeditionRecord;
    case QuestType::TeamPowerLevel: return The<PlayerHeroes>().teamPowerLevel;
    case QuestType::relicLevel:
    case QuestType::relicStar:
    case QuestType::relicRank: return RelicValue(player, type, param);
    case QuestType::endlessDungeon: return param == 2 ? trials.endlessLevel : 0;
    case QuestType::activeValue: return QuestRules::Sum(0, counters.activiteValue);
    case QuestType::PVPValue: return QuestRules::Sum(0, counters.PVPValue);
    default: return 0;
    }
}

int QuestProgress::PresentValues::Of(const QuestCondition& condition) {
    if (condition.m_iType == static_cast<int>(QuestType::None)) return 0;
    const std::int64_t key = condition.m_iType * (std::int64_t{1} << 32) + static_cast<unsigned>(condition.m_iParam);
    if (const int* known = m_known.find(key)) return *known;
    return m_known[key] = PresentValue(static_cast<QuestType>(condition.m_iType), condition.m_iParam);
}

bool QuestProgress::PresentValues::Meet(const List<QuestCondition>& conditions) {
    return std::ranges::all_of(conditions, [this](const QuestCondition& each) { return Of(each) >= each.m_iValue; });
}
