#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"
#include "game/rules/ComebackRules.h"

class CJsonValue;

/// The rewards of the event for a player who has come back.
class TraceBackRecord : public Record {
public:
    using enum ComebackRules::Kind;
    using enum ComebackRules::State;

    void LoadRecord(const Completion& done);
    /// A reward that is claimed stays so.
    void SetCanReceive(int kind, int rewardID);

    /// From 1. Each reset hour after the start begins another day.
    static int EventDay(DateTime start, DateTime now, int resetHour);

    Dictionary<int, Dictionary<int, int>> m_Record; ///< the state by kind and reward

private:
    void Read(const CJsonValue& reply);
};
