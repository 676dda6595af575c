#include "game/model/quests/QuestProgress.h"

#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/quests/QuestRecord.h"
#include "game/model/relics/RelicRecord.h"

namespace {

constexpr int relicPositions = 8;

/// A parameter such as 1011 lists stage types, two digits each.
List<std::string> StageTypesOf(int param) {
    const std::string digits = concat(param);
    List<std::string> types;
    for (std::size_t start = 0; start + 2 <= digits.size(); start += 2) types.add(digits.substr(start, 2));
    return types;
}

template<class Heroes, class P> int CountHeroes(const Heroes& heroes, P counts) {
    int count = 0;
    for (const Ref<Hero>& hero : heroes) count += counts(*hero);
    return count;
}

/// Of the hero, or of the strongest for id 0.
int BestHeroPower(MainPlayer& player, int heroID) {
    int best = 0;
    for (const Ref<Hero>& hero : player.Heros->GetActiveHeroLists())
        if (heroID == 0 || hero->m_iHeroID == heroID) best = std::max(best, hero->Power());
    return best;
}

int RelicRank(const Relic& relic) { return TheTables().mItemTable.GetValue(relic.itemID, "Item_Rank", 0); }

/// Parameters up to 8 name a position. Level and star: 9 asks for the lowest. Rank: 9 to 14 count those of rank 1 to 6.
int RelicValue(MainPlayer& player, QuestType type, int param) {
    const auto valueOf = [type](const Relic& relic) {
        return type == QuestType::relicLevel  ? relic.level
               : type == QuestType::relicStar ? relic.star
                                              : RelicRank(relic);
    };
    List<int> values;
    for (const auto& [position, relic] : player.relicRecord->record)
        if (param > relicPositions || position == param) values.add(valueOf(*relic));
    if (values.empty()) return 0;
    if (param <= relicPositions) return values[0];
    if (type != QuestType::relicRank) return param == relicPositions + 1 ? std::ranges::min(values) : 0;
    const int leastRank = param - relicPositions;
    return leastRank <= 6 ? std::ranges::count_if(values, [&](int rank) { return rank >= leastRank; }) : 0;
}

int Sum(int progress, std::int64_t added) {
    return static_cast<int>(std::clamp<std::int64_t>(progress + added, 0, INT32_MAX));
}

} // namespace

int QuestProgress::AfterReport(const QuestCondition& target, int progress, QuestType type, int param, int value) {
    if (target.m_iType != static_cast<int>(type)) return progress;
    MainPlayer& player = ThePlayer();
    switch (type) {
    case QuestType::StageType:
        for (const std::string& stageType : StageTypesOf(target.m_iParam))
            if (parseInt(stageType) == param) progress = Sum(progress, value);
        return progress;
    case QuestType::HadStarHero:
        return std::max(progress, CountHeroes(player.Heros->GetHeroLists(),
                                              [&](const Hero& hero) { return hero.m_iStar > target.m_iParam; }));
    case QuestType::AramBestRank:
    case QuestType::ExpeditionBestLevel: return std::max(progress, value);
    case QuestType::HeroPower: return std::max(progress, BestHeroPower(player, target.m_iParam));
    case QuestType::ExpeditionLevel: return player.ExpeditionRecord;
    case QuestType::AramBreak: return player.GetStagePassCountByType(Game::BattleType::ARAMStory);
    default: return target.m_iParam == param ? Sum(progress, value) : progress;
    }
}

int QuestProgress::Raised(const QuestCondition& target, int progress, int presentValue) {
    if (target.m_iType != static_cast<int>(QuestType::ArenaBestRank)) return std::max(progress, presentValue);
    return presentValue > 0 && (progress == 0 || presentValue < progress) ? presentValue : progress;
}

bool QuestProgress::IsMet(const QuestCondition& target, int progress) {
    if (target.m_iType == static_cast<int>(QuestType::ArenaBestRank))
        return progress != 0 && progress <= target.m_iValue;
    return target.m_iType == static_cast<int>(QuestType::None) || progress >= target.m_iValue;
}

int QuestProgress::PresentValue(QuestType type, int param) {
    MainPlayer& player = ThePlayer();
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
        for (const std::string& stageType : StageTypesOf(param)) clears += player.GetStageClearCountByType(stageType);
        return clears;
    }
    case QuestType::FullStarStageCount:
        return param == 1 || param == 2 ? player.GetStageRankCountByType(3, param == 1 ? "10" : "11") : 0;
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
    case QuestType::ArenaBestRank: return player.PVPHighestRank();
    case QuestType::ExpeditionLevel: return player.ExpeditionRecord;
    case QuestType::TeamPowerLevel: return player.teamPowerLevel;
    case QuestType::relicLevel:
    case QuestType::relicStar:
    case QuestType::relicRank: return RelicValue(player, type, param);
    case QuestType::endlessDungeon: return param == 2 ? player.endlessLevel : 0;
    case QuestType::activeValue: return Sum(0, player.activiteValue);
    case QuestType::PVPValue: return Sum(0, player.PVPValue);
    default: return 0;
    }
}

int QuestProgress::PresentValues::Of(const QuestCondition& condition) {
    if (condition.m_iType == static_cast<int>(QuestType::None)) return 0;
    const std::int64_t key = condition.m_iType * (std::int64_t{1} << 32) + static_cast<unsigned>(condition.m_iParam);
    if (const int* known = m_known.find(key)) return *known;
    return m_known[key] = PresentValue(static_cast<QuestType>(condition.m_iType), condition.m_iParam);
}
