#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;
class Item;

/// A contest among the players.
struct ActivityRankingData {
    int activityID = 0;
    std::string title;
    std::string content;
    DateTime startTime; ///< on the server's calendar
    DateTime endTime;
    int minimalValue = 0; ///< the score that the last prize asks for
    int rewardID = 0;
    int type = 0;
};

/// The prizes of a contest.
struct ActivityRankingReward {
    int rewardID = 0;
    Dictionary<int, List<Ref<Item>>> rankItemDic;
};

/// A player in a contest.
struct ActivityRankingLogDetail {
    int isSelf = 0;
    int score = 0;
    int rank = 0; ///< 0 for none
    int accountid = 0;
    int icon = 10101; ///< a hero
    std::string name;
};

/// The players of a contest, in the server's order.
struct ActivityRankingLog {
    int activityID = 0;
    List<ActivityRankingLogDetail> arldList;
};

/// The contests that the server runs.
class ActivityRanking : public Record {
public:
    /// For the login, which goes on without contests when the server has none to tell.
    void LoadDataMain(const Completion& done);
    /// `failAc` runs when the server refuses or leaves a part out; what was loaded before then stays.
    void LoadData(const Action& ac, const Action& failAc);
    /// The first contest hasn't ended.
    bool IsHaveRanking() const;

    List<int> activityIDList;
    Dictionary<int, ActivityRankingData> activityRankingRecord;
    Dictionary<int, ActivityRankingReward> activityRankingReward; ///< by reward id
    Dictionary<int, ActivityRankingLog> activityRankingLog;
    Dictionary<int, ActivityRankingLogDetail> myActivityRankingLog; ///< of the contests that the player has a row in

private:
    /// False when the reply tells of no contests.
    bool Read(const CJsonValue& reply);
    void ReadContests(const CJsonValue& reply);
    void ReadPrizes(const CJsonValue& reply);
    void ReadPlayers(const CJsonValue& reply);
};
