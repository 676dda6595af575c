#pragma once
#include "game/data/table/TableRow.h"
#include "game/rules/Currency.h"
#include "game/rules/QuestTypes.h"

/// Something has happened that may count for a goal.
struct ProgressReport {
    QuestType type;
    int param;
    int value;
};

/// How progress towards one target is counted: the same for quests, activity quests and level gifts.
///
/// Progress is never sent. The client and the server each count it from the same events by these rules, and the
/// server's count decides. It moves in two ways: a report adds to it, and a look at the player's present value (a
/// level, a number of heroes) raises it.
namespace QuestRules {

/// The progress of a goal whose reward has been taken.
inline constexpr int closed = -1;

/// The values of a quest's column "ResetType".
enum Family { normal = 0, daily = 1, pvp = 2, skin = 6 };

/// The conditions "Appear" or "Target" of a quest's row: as many as the table has columns for.
inline engine::List<QuestCondition> ConditionsOf(const TableRow& row, std::string_view kind) {
    engine::List<QuestCondition> conditions;
    for (int n = 1;; ++n) {
        const std::string type = engine::concat(kind, "Type", n), param = engine::concat(kind, "Param", n),
                          value = engine::concat(kind, "Value", n);
        if (!row.Find(type) || !row.Find(param) || !row.Find(value)) return conditions;
        conditions.add({row.Get(type, 0), row.Get(param, 0), row.Get(value, 0)});
    }
}

constexpr bool IsOfKind(const QuestCondition& condition, QuestType type) {
    return condition.m_iType == static_cast<int>(type);
}

/// A parameter such as 1011 lists stage types, two digits each from the left.
inline engine::List<int> StageTypesOf(int param) {
    const std::string digits = engine::concat(param);
    engine::List<int> types;
    for (std::size_t start = 0; start + 2 <= digits.size(); start += 2)
        types.add(engine::parseInt(digits.substr(start, 2)).value_or(0));
    return types;
}

/// Progress never wraps, and never falls to `closed`.
constexpr int Sum(int progress, std::int64_t added) {
    return static_cast<int>(std::clamp<std::int64_t>(progress + added, 0, INT32_MAX));
}

constexpr bool IsMet(const QuestCondition& target, int progress) {
    if (IsOfKind(target, QuestType::ArenaBestRank)) return progress > 0 && progress <= target.m_iValue;
    return IsOfKind(target, QuestType::None) || progress >= target.m_iValue;
}

/// The progress after a report; unchanged when the report is of another kind. Some reports only say that it is time to
/// look at the player, and then `standing(target)` is asked what there is to see.
template<class Standing>
int AfterReport(const QuestCondition& target, int progress, const ProgressReport& report, Standing standing) {
    if (!IsOfKind(target, report.type)) return progress;
    switch (report.type) {
    case QuestType::StageType:
        return Sum(progress, std::ranges::count(StageTypesOf(target.m_iParam), report.param) * report.value);
    case QuestType::AramBestRank:
    case QuestType::ExpeditionBestLevel: return std::max(progress, report.value);
    case QuestType::HadStarHero:
    case QuestType::HeroPower: return std::max(progress, standing(target));
    // A restart leads back to the first stage, but what is done by then stays done.
    case QuestType::ExpeditionLevel: return std::max(standing(target), IsMet(target, progress) ? progress : 0);
    case QuestType::AramBreak: return standing(target);
    default: return target.m_iParam == report.param ? Sum(progress, report.value) : progress;
    }
}

/// The progress after a look at the player's present value. It never gets worse, but for the items that the quest will
/// take: those may have been spent since. An arena rank of 0 is none.
constexpr int Raised(const QuestCondition& target, int progress, int presentValue) {
    if (IsOfKind(target, QuestType::UseItem)) return presentValue;
    if (!IsOfKind(target, QuestType::ArenaBestRank)) return std::max(progress, presentValue);
    return presentValue > 0 && (progress == 0 || presentValue < progress) ? presentValue : progress;
}

/// The present value of a relic's kind, from the relics' levels, stars or ranks by position. Parameters up to 8 name a
/// position. Level and star: 9 asks for the lowest. Rank: 9 to 14 count the relics of at least rank 1 to 6.
inline int RelicValue(QuestType type, int param, const engine::Dictionary<int, int>& byPosition) {
    constexpr int positions = 8, topRank = 6;
    if (param <= positions || byPosition.empty()) return byPosition.valueOr(param);
    const engine::List<int> values = byPosition.values();
    if (type != QuestType::relicRank) return param == positions + 1 ? std::ranges::min(values) : 0;
    const int leastRank = param - positions;
    return leastRank <= topRank ? std::ranges::count_if(values, [&](int rank) { return rank >= leastRank; }) : 0;
}

/// What it is reported as when a balance falls.
constexpr std::optional<QuestSystem> SpendingOf(EMoney slot) {
    switch (slot) {
    case EMoney::eCoin: return QuestSystem::UseCoin;
    case EMoney::eGem:
    case EMoney::eGemfree: return QuestSystem::UseGem;
    case EMoney::eArena: return QuestSystem::UseArenaCoin;
    case EMoney::eExpedition: return QuestSystem::UseExpeditionCoin;
    case EMoney::eGuild: return QuestSystem::UseGuildCoin;
    case EMoney::eBlack: return QuestSystem::UseBlackCoin;
    case EMoney::eAram: return QuestSystem::UseAramCoin;
    case EMoney::eGacha: return QuestSystem::UseGachaCoin;
    case EMoney::eDust: return QuestSystem::useRelicDust;
    default: return std::nullopt;
    }
}

/// What is reported when a balance grows.
inline engine::List<ProgressReport> ReportsOfGain(EMoney slot, int amount) {
    if (slot == EMoney::eMelting) return {};
    const int itemID = RuleOf(slot).itemID;
    engine::List<ProgressReport> reports{{QuestType::GetItem, itemID, amount},
                                         {QuestType::StaticGetItem, itemID, amount}};
    if (slot == EMoney::eDust) reports.add({QuestType::getRelicDust, 0, amount});
    return reports;
}

/// What a quest of the setting "GuildCoinQuest" pays for the guild marks in its reward: the share of the running
/// activities, and that of the VIP level.
inline int GuildCoinPay(int amount, float activityRate, float vipPercent) {
    // In whole percent: 1.3f - 1 is a little less than 0.3, which would cost a mark.
    const int activityPercent = engine::roundHalfToEven(std::max(activityRate, 1.f) * 100.0) - 100;
    return amount * activityPercent / 100 + engine::truncateToInt(amount * vipPercent / 100);
}

} // namespace QuestRules
