#pragma once
#include "game/foundation/Engine.h"
#include "game/model/quests/QuestTypes.h"

/// How progress towards one target is counted: the same for quests, activity quests and level gifts.
namespace QuestProgress {

/// The progress of a goal whose reward has been taken.
inline constexpr int closed = -1;

/// The progress after a report; unchanged when the report is of another kind.
int AfterReport(const QuestCondition& target, int progress, QuestType type, int param, int value);
/// The progress after a look at the player's present value. It never gets worse.
int Raised(const QuestCondition& target, int progress, int presentValue);
bool IsMet(const QuestCondition& target, int progress);

/// The player's present value of a kind; 0 for the kinds that are only counted.
int PresentValue(QuestType type, int param);

/// Remembers present values through one walk over many targets, which mostly ask the same few things.
class PresentValues {
public:
    int Of(const QuestCondition& condition);

private:
    Dictionary<std::int64_t, int> m_known;
};

} // namespace QuestProgress
