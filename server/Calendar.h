#pragma once
#include "game/rules/ActivityRules.h"
#include "server/Call.h"

// The calendar of activities, "Server/Calendar.json". It names no dates: each entry comes round "every" so many game
// days, counted "from" a day of that cycle, and lasts some "days". So whatever the date, each is running or coming.
//
// The order `calendar off` empties it, and tests begin so; `activity TYPE PARAM PARAM2 VALUE` starts one by hand.
namespace server {

/// One run of an entry of the calendar.
struct Round {
    std::int64_t number = 0;
    std::int64_t start = 0, end = 0; ///< unix seconds

    bool isRunning(const Call& call) const { return start <= call.now() && call.now() < end; }
};

/// A list of the calendar, such as "activities"; empty while the calendar is off.
const ValueList& calendarOf(Call& call, std::string_view list);
/// The round that runs, or else the next. `later` counts on from there.
Round roundOf(const Call& call, const Value& entry, int later = 0);
/// When a game day begins, in unix seconds.
std::int64_t startOfDay(std::int64_t gameDay);
std::int64_t gameDayOf(std::int64_t unixSeconds);
/// What the player has done in a round of the entry with that id. It is empty again in the next.
Sheet recordOfRound(Call& call, std::string_view part, std::int64_t id, const Round& round);

/// The running and coming activities, in the form in which they are sent.
ValueList activitiesOf(Call& call);
List<Sheet> runningActivities(Call& call, const ActivityRules::Filter& filter);
/// The "Value" of each of those.
List<int> runningValues(Call& call, const ActivityRules::Filter& filter);

// The same factors as the client's `ActivityList` gives.
float shopDiscount(Call& call, int shopId);
float enchantingDiscount(Call& call);
float freeStaminaRate(Call& call);
float guildCoinRate(Call& call);

/// The amount, raised by the percentages of the running activities that match.
int withBonus(Call& call, const ActivityRules::Filter& filter, int amount);
/// Mails the rewards of the running activities for reaching a level or clearing a stage, each once.
void rewardMilestone(Call& call, ActivityKinds::ActivityType kind, int reached);

} // namespace server
