#pragma once
#include "game/foundation/Engine.h"
#include "game/rules/QuestRules.h"

/// The client's side of `QuestRules`: what the rules want to know about the player.
namespace QuestProgress {

/// The progress after a report; unchanged when the report is of another kind.
int AfterReport(const QuestCondition& target, int progress, const ProgressReport& report);

/// The player's present value of a kind; 0 for the kinds that are only counted.
int PresentValue(QuestType type, int param);

/// Remembers present values through one walk over many targets, which mostly ask the same few things.
class PresentValues {
public:
    int Of(const QuestCondition& condition);
    /// Every condition holds.
    bool Meet(const List<QuestCondition>& conditions);

private:
    Dictionary<std::int64_t, int> m_known;
};

} // namespace QuestProgress
