#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// A contest among the players.
struct ActivityRankingData {
    int activityID = 0;
    std::string title;
    std::string content;
    DateTime startTime; ///< on the server's calendar
    DateTime endTime;
};

/// The contests that the server runs.
class ActivityRanking : public Record {
public:
    /// For the login, which goes on without contests when the server has none to tell.
    void LoadDataMain(const Completion& done);

    List<int> activityIDList;
    Dictionary<int, ActivityRankingData> activityRankingRecord;

private:
    void Read(const CJsonValue& reply);
};
