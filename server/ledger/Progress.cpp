#include "server/Progress.h"

#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Levels.h"
#include "server/Tables.h"

namespace server {

namespace {

List<void (*)(Call&, const ProgressReport&)>& progressListeners() {
    static List<void (*)(Call&, const ProgressReport&)> listeners;
    return listeners;
}

/// A number of an entry that may not be there. Looking for it doesn't make it.
int memberOf(Call& call, std::string_view part, int id, std::string_view member) {
    return partOf(call, part).get(concat(id))[member].toInteger().value_or(0);
}

/// Adds up `count(record)` over the levels of a stage type that the player has cleared.
template<class Count> int sumOverStages(Call& call, int stageType, Count count) {
    int sum = 0;
    for (const auto& [levelId, record] : partOf(call, "stages").entries())
        if (stageTypeOf(valueAs<int>(levelId)) == stageType) sum += count(Sheet(record));
    return sum;
}

int clearsOfTypes(Call& call, int types) {
    int clears = 0;
    for (const int type : QuestRules::StageTypesOf(types))
        clears += sumOverStages(call, type, [](const Sheet& record) { return record.number("Clear"); });
    return clears;
}

int levelsWithAllStars(Call& call, int difficulty) {
    constexpr int normalType = 10, eliteType = 11, mostStars = 3;
    if (difficulty != 1 && difficulty != 2) return 0;
    return sumOverStages(call, difficulty == 1 ? normalType : eliteType,
                         [](const Sheet& record) { return record.number("Rank") == mostStars; });
}

/// Skins count as well.
int heroesWithAtLeast(Call& call, std::string_view member, int least) {
    return std::ranges::count_if(partOf(call, "heroes").entries(),
                                 [&](const auto& hero) { return Sheet(hero.value).number(member) >= least; });
}

int heroesOfAttribute(Call& call, int attribute) {
    return std::ranges::count_if(partOf(call, "heroes").entries(), [attribute](const auto& hero) {
        const int heroId = valueAs<int>(hero.key);
        const TableRow row = tables().mHeroTable.Row(heroId);
        return row.Get("HeroDataMainID", 0) == heroId &&
               (attribute == 0 || row.Get("HeroDataMainAttr", 0) == attribute);
    });
}

int relicValue(Call& call, QuestType type, int param) {
    Dictionary<int, int> byPosition;
    for (const auto& [position, entry] : partOf(call, "relics").entries()) {
        const Sheet relic(entry);
        byPosition[valueAs<int>(position)] = type == QuestType::relicRank
                                                 ? itemRow(relic.text("itemID")).Get("Item_Rank", 0)
                                                 : relic.number(type == QuestType::relicLevel ? "level" : "star");
    }
    return QuestRules::RelicValue(type, param, byPosition);
}

int timesFinished(Call& call, int questId) {
    const Value& daily = todayOf(call, "quests").get(concat(questId));
    return daily.isMap() ? Sheet(daily).number("finishTimes") : memberOf(call, "quests", questId, "finishTimes");
}

/// For the reports that only say that it is time to look at the player.
int standingOf(Call& call, const QuestCondition& target) {
    constexpr int laneStoryType = 60;
    switch (static_cast<QuestType>(target.m_iType)) {
    case QuestType::HadStarHero: return heroesWithAtLeast(call, "star", target.m_iParam + 1);
    case QuestType::AramBreak: return sumOverStages(call, laneStoryType, [](const Sheet&) { return 1; });
    default: return presentValue(call, target);
    }
}

} // namespace

ProgressListener::ProgressListener(void (*hear)(Call&, const ProgressReport&)) { progressListeners().add(hear); }

void reportProgress(Call& call, QuestType type, int param, int value) {
    for (const auto hear : progressListeners()) hear(call, {type, param, value});
}

void reportUse(Call& call, QuestSystem system, int value) {
    for (const QuestType type : {QuestType::StaticUseSystem, QuestType::UseSystem})
        reportProgress(call, type, static_cast<int>(system), value);
}

void reportClears(Call& call, int levelId, int times) {
    reportProgress(call, QuestType::Stage, levelId, times);
    reportProgress(call, QuestType::StageType, stageTypeOf(levelId), times);
    rewardMilestone(call, ActivityKinds::PassStage, levelId);
}

void reportPurchase(Call& call, int amount) { reportProgress(call, QuestType::ChargeMoney, 1, amount); }

int presentValue(Call& call, const QuestCondition& condition) {
    const int param = condition.m_iParam;
    switch (const auto type = static_cast<QuestType>(condition.m_iType)) {
    case QuestType::QuestFinished: return timesFinished(call, param);
    case QuestType::PlayerLevel: return playerLevel(call);
    case QuestType::ChargeMoney: return param == 0 ? profileOf(call).number("chargeMoney") : 0;
    case QuestType::VIPLevel: return vipLevel(call) == param;
    case QuestType::StageRecord: return memberOf(call, "stages", param, "Clear");
    case QuestType::StageTypeRecord: return clearsOfTypes(call, param);
    case QuestType::FullStarStageCount: return levelsWithAllStars(call, param);
    case QuestType::CharacterMainAttrCount: return heroesOfAttribute(call, param);
    case QuestType::CharacterRankCount: return heroesWithAtLeast(call, "rank", param);
    case QuestType::CharacterLevel: return memberOf(call, "heroes", param, "level");
    case QuestType::HadHero: return ownsHero(call, param);
    case QuestType::GetItem:
    case QuestType::UseItem: return QuestRules::Sum(0, amountOf(call, param));
    case QuestType::ArenaBestRank: return profileOf(call).number("pvpHighestRank");
    case QuestType::ExpeditionLevel: return profileOf(call).number("expeditionRecord");
    case QuestType::TeamPowerLevel: return profileOf(call).number("teamPowerLevel");
    case QuestType::relicLevel:
    case QuestType::relicStar:
    case QuestType::relicRank: return relicValue(call, type, param);
    case QuestType::endlessDungeon: return param == 2 ? profileOf(call).number("EndlessLevel") : 0;
    case QuestType::activeValue: return todayOf(call).number("activiteValue");
    case QuestType::PVPValue: return todayOf(call).number("PVPValue");
    default: return 0;
    }
}

int progressAfter(Call& call, const QuestCondition& target, int progress, const ProgressReport& report) {
    return QuestRules::AfterReport(target, progress, report,
                                   [&call](const QuestCondition& asked) { return standingOf(call, asked); });
}

} // namespace server
