#pragma once
#include "game/rules/QuestRules.h"
#include "server/Call.h"

// The server's count of the player's progress towards quests, activity quests, level gifts and contests. A handler
// makes the same reports that the client makes when its reply arrives. What is spent and gained of currencies, stamina
// and plain items is reported by the ledger itself, and what can be seen in the ledger (levels, heroes, stages, relics,
// the profile's "pvpHighestRank", "expeditionRecord" and "EndlessLevel") needs no report.
namespace server {

/// The client's `QuestAddRecord`.
void reportProgress(Call& call, QuestType type, int param, int value = 1);
/// The client's `QuestUseSystem`.
void reportUse(Call& call, QuestSystem system, int value = 1);
/// Clears or sweeps of a level, as `Stage` and as `StageType`.
void reportClears(Call& call, int levelId, int times = 1);
/// A purchase in the store, for the quests and for the activities that count purchases, whose rewards go out by mail.
/// The profile's "chargeMoney" is the caller's to raise.
void reportPurchase(Call& call, int amount);

// For the features that keep goals

/// Hears every report. Define it as a constant beside the feature's handlers.
struct ProgressListener {
    explicit ProgressListener(void (*hear)(Call& call, const ProgressReport& report));
};

/// What the ledger shows of the condition's kind; 0 for the kinds that are only counted.
int presentValue(Call& call, const QuestCondition& condition);
inline bool holds(Call& call, const QuestCondition& condition) {
    return presentValue(call, condition) >= condition.m_iValue;
}
int progressAfter(Call& call, const QuestCondition& target, int progress, const ProgressReport& report);
/// The best power that a hero has ever had is the client's word: it changes with every piece that is put on or taken
/// off.
inline bool isMet(const QuestCondition& target, int progress) {
    return QuestRules::IsOfKind(target, QuestType::HeroPower) || QuestRules::IsMet(target, progress);
}

} // namespace server
