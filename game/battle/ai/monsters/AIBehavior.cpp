#include "game/battle/ai/monsters/AIBehavior.h"

#include "game/data/CommonData.h"

void AICondition::SetCondition(std::string_view word, int parameter) {
    // In the order of the commands, from `Random` on.
    static const List<std::string_view> words{"RANDOM",         "HP",         "FIRST",   "DISTANCE",  "WDISTANCE",
                                              "TIMEBEFORE",     "TIMEAFFTER", "EVERYHP", "EVERYTIME", "EVERYHPFOLLOW",
                                              "EVERYTIMEFOLLOW"};
    m_iCMD = static_cast<Command>(words.indexOf(toUpper(word)) + 1);
    m_iParams = parameter;
}

bool AICondition::CheckCondition(const AISituation& now) const {
    const float parameter = static_cast<float>(m_iParams), limit = parameter / 1000;
    switch (m_iCMD) {
    case Command::Unknown: return true;
    case Command::Random: return Random::shared().range(0.f, 1.f) * 100 <= parameter;
    case Command::HP: return now.hpPercent <= m_iParams;
    case Command::First: return now.isFirstChoice;
    case Command::Distance: return now.distance && *now.distance >= limit;
    case Command::WithinDistance: return now.distance && *now.distance < limit;
    case Command::TimeBefore: return now.seconds < parameter;
    case Command::TimeAfter: return now.seconds >= parameter;
    default: return false;
    }
}

bool AICondition::CheckEveryTimeCondition(AIRecurrence& counts, int maxHP) const {
    if (m_iCMD == Command::EveryHP || m_iCMD == Command::EveryHPFollow) {
        const int lostPercent = maxHP > 0 ? truncateToInt(static_cast<float>(counts.damage) / maxHP * 100) : 0;
        if (lostPercent < std::max(m_iParams, 1)) return false;
        counts.damage = 0;
    } else if (IsEveryTime() && truncateToInt(counts.seconds) >= m_iParams) {
        counts.seconds = 0;
    } else {
        return false;
    }
    counts.isImmediate |= m_iCMD == Command::EveryHP || m_iCMD == Command::EveryTime;
    return true;
}

AIBehavior::AIBehavior(int id) : m_iBehaviorID(id) {
    auto& table = TheTables().mAIBehaviorTable;
    const TableRow row = table.Row(id);
    for (int n = 1;; ++n) {
        const std::string word = concat("Condition", n), parameter = concat("ConditionValue", n);
        if (!table.HasLabel(word) || !table.HasLabel(parameter)) break;
        AddCondition_(row.Get(word, ""), row.Get(parameter, 0));
    }
    if (IsEveryTime() && !std::ranges::all_of(m_vCondition, &AICondition::IsEveryTime))
        logErrorOnce("Table ai_behavior, row ", id, ": it mixes \"EVERY\" conditions with others, and never passes");
    m_fAttackRangeParam = row.Get("Distance", 0.f);
    m_iSkillID = row.Get("SkillID", 0);
    m_fCDTime = row.Get("CDTime", 0.f);
    m_fGoBack = row.Get("KeepDistance", 0.f);
    m_iGoBackRate = row.Get("KeepProbability", 0);
    m_iUIContentID = row.Get("UIContentID", 0);
}

void AIBehavior::AddCondition_(std::string_view word, int parameter) {
    if (word.empty() || word == "0") return;
    AICondition& condition = m_vCondition.add({});
    condition.SetCondition(word, parameter);
    if (condition.m_iCMD == AICondition::Command::Unknown)
        logErrorOnce("Table ai_behavior, row ", m_iBehaviorID, ": \"", word, "\" is no condition, and always passes");
}

bool AIBehavior::IsEveryTime() const { return std::ranges::any_of(m_vCondition, &AICondition::IsEveryTime); }

bool AIBehavior::CheckCondition(const AISituation& now) const {
    return std::ranges::all_of(m_vCondition, [&now](const AICondition& each) { return each.CheckCondition(now); });
}

bool AIBehavior::CheckEveryTimeCondition(AIRecurrence& counts, int maxHP) const {
    return std::ranges::all_of(m_vCondition,
                               [&](const AICondition& each) { return each.CheckEveryTimeCondition(counts, maxHP); });
}

AI::AI(int id) : m_iAIID(id) {
    auto& table = TheTables().mAITable;
    for (int n = 1; table.HasLabel(concat("Behavior", n)); ++n)
        m_vBehavior.add(table.GetValue(id, concat("Behavior", n), 0));
}
