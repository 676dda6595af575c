#include "server/Calendar.h"

#include "game/rules/Enhancing.h"
#include "server/Ledger.h"
#include "server/Mailbox.h"
#include "server/Routes.h"
#include "server/Tables.h"

namespace server {

namespace {

/// An activity's id is its round's number, followed by its index in three digits, unless the calendar names one that
/// the client looks for.
constexpr int activitiesPerRound = 1000;

std::int64_t daysIn(const Value& entry, std::string_view member) {
    if (const std::optional<std::int64_t> days = entry[member].toInteger()) return *days;
    throw Fault(concat("In the calendar, \"", member, "\" is no number of days: ", unitRange(toJson(entry), 0, 100)));
}

Value switchCalendar(Call& call) {
    if (call.text("state") != "on" && call.text("state") != "off") throw Fault("The calendar is on or off.");
    call.shared("calendar")["off"] = call.text("state") == "off";
    return {};
}

Value startActivity(Call& call) {
    ValueList& byHand = call.shared("calendar").list("activities");
    const int index = activitiesPerRound - 1 - byHand.size();
    byHand.add(ValueMap{{"ActivityID", index},
                        {"Index", index},
                        {"Type", call.integer("type")},
                        {"Param", call.integer("param")},
                        {"Param2", call.integer("param2")},
                        {"Value", call.integer("value")},
                        {"StartTime", call.now() - 1},
                        {"EndTime", call.now() + (call.has("seconds") ? call.amount("seconds") : secondsPerWeek)}});
    return {};
}

const Orders calendarOrders{{"calendar state", switchCalendar},
                            {"activity type param param2 value [seconds]", startActivity}};

} // namespace

const ValueList& calendarOf(Call& call, std::string_view list) {
    static const Value calendar = readContentJson("Server/Calendar.json");
    static const ValueList nothing;
    return call.shared("calendar").get("off") == true ? nothing : calendar[list].list();
}

Round roundOf(const Call& call, const Value& entry, int later) {
    const std::int64_t every = daysIn(entry, "every"), from = daysIn(entry, "from"), days = daysIn(entry, "days");
    const std::int64_t number = (call.today() - from - days) / every + 1 + later, firstDay = from + number * every;
    return {number, startOfDay(firstDay), startOfDay(firstDay + days)};
}

std::int64_t startOfDay(std::int64_t gameDay) {
    return gameDay * secondsPerDay + setting("DailyResetHour") * secondsPerHour;
}

std::int64_t gameDayOf(std::int64_t unixSeconds) { return (unixSeconds - startOfDay(0)) / secondsPerDay; }

Sheet recordOfRound(Call& call, std::string_view part, std::int64_t id, const Round& round) {
    const Sheet record = partOf(call, part).section(concat(id));
    if (record.get("round") != round.number) record.entries() = {{"round", round.number}};
    return record;
}

ValueList activitiesOf(Call& call) {
    ValueList activities;
    for (const Value& entry : calendarOf(call, "activities")) {
        const Round round = roundOf(call, entry);
        const std::int64_t id = round.number * activitiesPerRound + entry["Index"].integer();
        ValueMap activity{
            {"ActivityID", entry["id"].toInteger().value_or(id)}, {"StartTime", round.start}, {"EndTime", round.end}};
        for (const char* member : {"Index", "Type", "Param", "Param2", "Value"})
            activity[member] = Sheet(entry).number(member);
        if (entry["items"].isMap()) activity["Reward"] = attachmentsOf(entry["items"].map());
        activities.add(activity);
    }
    if (const Value& byHand = call.shared("calendar").get("activities"); byHand.isList())
        for (const Value& activity : byHand.list())
            if (call.now() < activity["EndTime"].integer()) activities.add(activity);
    return activities;
}

List<Sheet> runningActivities(Call& call, const ActivityRules::Filter& filter) {
    List<Sheet> running;
    for (const Value& activity : activitiesOf(call)) {
        const ActivityRules::Filter kind{valueAs<int>(activity["Type"]), valueAs<int>(activity["Param"]),
                                         valueAs<int>(activity["Param2"])};
        if (filter.Matches(kind) && activity["StartTime"].integer() <= call.now()) running.add(Sheet(activity));
    }
    return running;
}

List<int> runningValues(Call& call, const ActivityRules::Filter& filter) {
    List<int> values;
    for (const Sheet& activity : runningActivities(call, filter)) values.add(activity.number("Value"));
    return values;
}

float shopDiscount(Call& call, int shopId) {
    return ActivityRules::PriceFactor(runningValues(call, ActivityRules::ShopDiscounts(shopId)));
}

float enchantingDiscount(Call& call) {
    return ActivityRules::PriceFactor(runningValues(call, ActivityRules::EnhanceDiscounts(rollDiscount)));
}

float freeStaminaRate(Call& call) {
    return std::max(ActivityRules::Rate(runningValues(call, ActivityRules::freeStaminaBonuses)), 1.f);
}

float guildCoinRate(Call& call) { return ActivityRules::Rate(runningValues(call, ActivityRules::guildCoinBonuses)); }

int withBonus(Call& call, const ActivityRules::Filter& filter, int amount) {
    return amount + truncateToInt(amount * ActivityRules::Rate(runningValues(call, filter)));
}

void rewardMilestone(Call& call, ActivityKinds::ActivityType kind, int reached) {
    for (const Sheet& activity : runningActivities(call, {kind, 0, reached})) {
        const Round round{.number = activity.number("ActivityID")};
        if (recordOfRound(call, "milestones", activity.number("Index"), round).add("times", 1) > 1) continue;
        Letter letter = Letter::fromSample(samples()["milestoneMail"]);
        for (const Value& item : activity.list("Reward")) letter.items[item["AttachmentID"].text()] = item["Amount"];
        sendMail(call, call.ledger(), letter);
    }
}

} // namespace server
