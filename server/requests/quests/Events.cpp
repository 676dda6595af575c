#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/requests/quests/Quests.h"

// The activity quests. An entry of the calendar's "events" has pages, a page has tabs, and a tab has quests, each of
// which names one of the calendar's "goals". The ledger's part "events" holds by event the "progress" of its quests
// and the last "phase" that was collected.
namespace server::events {

namespace {

constexpr int wholePercent = 100;

/// A quest of an event that runs, on a page that is open.
struct EventQuest {
    std::string uid;
    Value page, tab, row, goal;

    QuestCondition target() const {
        return {valueAs<int>(goal["type"]), valueAs<int>(goal["param"]), valueAs<int>(row["value"])};
    }
};

/// An event as one player has it.
class PlayersEvent {
public:
    PlayersEvent(Call& call, Value entry) : entry(std::move(entry)), call(call), round(ownRound()) {}

    bool isRunning() const { return round.isRunning(call); }
    std::int64_t secondsLeft() const { return round.end - call.now(); }
    Sheet record() const { return recordOfRound(call, "events", entry["id"].integer(), round); }

    List<EventQuest> openQuests() const {
        List<EventQuest> quests;
        for (const Value& page : entry["pages"].list())
            if (gameDayOf(round.start) + page["opensOnDay"].toInteger().value_or(1) - 1 <= call.today())
                for (const Value& tab : page["tabs"].list())
                    for (const Value& row : tab["quests"].list()) quests.add(questOf(page, tab, row));
        return quests;
    }

    /// Also those of the pages that aren't open yet.
    int questCount() const {
        int count = 0;
        for (const Value& page : entry["pages"].list())
            for (const Value& tab : page["tabs"].list()) count += tab["quests"].list().size();
        return count;
    }

    int progressOf(const EventQuest& quest) const {
        const int kept = record().section("progress").number(quest.uid);
        if (kept == QuestRules::closed) return kept;
        return QuestRules::Raised(quest.target(), kept, presentValue(call, quest.target()));
    }
    void setProgress(const EventQuest& quest, int progress) const {
        record().section("progress")[quest.uid] = progress;
    }
    bool isDone(const EventQuest& quest) const {
        const int progress = progressOf(quest);
        return progress == QuestRules::closed || QuestRules::IsMet(quest.target(), progress);
    }

    const Value entry;

private:
    /// The newcomers' event doesn't come round: it begins on the player's first day.
    Round ownRound() const {
        if (!entry["every"].isNone()) return roundOf(call, entry);
        const std::int64_t firstDay = gameDayOf(profileOf(call).number("createTime"));
        return {0, startOfDay(firstDay), startOfDay(firstDay + entry["days"].integer())};
    }

    EventQuest questOf(const Value& page, const Value& tab, const Value& row) const {
        const ValueList& goals = calendarOf(call, "goals");
        const auto goal = std::ranges::find_if(goals, [&](const Value& each) { return each["name"] == row["goal"]; });
        if (goal == goals.end()) throw Fault(concat("There is no goal \"", row["goal"].text(), "\"."));
        const std::string uid = concat('[', entry["id"].text(), ", ", page["id"].text(), ", ", tab["id"].text(), ", ",
                                       row["id"].text(), ']');
        return {uid, page, tab, row, *goal};
    }

    Call& call;
    const Round round;
};

List<Value> runningEvents(Call& call) {
    List<Value> running = calendarOf(call, "events");
    running.removeIf([&call](const Value& entry) { return !PlayersEvent(call, entry).isRunning(); });
    return running;
}

void countForEvents(Call& call, const ProgressReport& report) {
    for (const Value& entry : runningEvents(call)) {
        const PlayersEvent event(call, entry);
        for (const EventQuest& quest : event.openQuests())
            if (QuestRules::IsOfKind(quest.target(), report.type) && !event.isDone(quest))
                event.setProgress(quest, progressAfter(call, quest.target(), event.progressOf(quest), report));
    }
}

/// One of a text's translations, in the language that the request names.
std::string inLanguage(Call& call, const Value& translations) {
    return translated(translations, call.text("language")).text();
}

ValueMap questToSend(Call& call, const PlayersEvent& event, const EventQuest& quest) {
    const QuestCondition target = quest.target();
    ValueMap sent{{"O", quest.row["id"]},
                  {"I", quest.row["id"]},
                  {"Ct", replaceAll(inLanguage(call, quest.goal["text"]), "%value", concat(target.m_iValue))},
                  {"TT", target.m_iType},
                  {"TP", target.m_iParam},
                  {"TV", target.m_iValue},
                  {"gT", quest.goal["guide"]},
                  {"V", event.progressOf(quest)},
                  {"R", quest.row["items"]}};
    for (const char* unused : {"GT", "GP", "GV", "LT", "LP", "LV", "gV"}) sent[unused] = 0;
    return sent;
}

/// A page that isn't open yet goes without tabs, and its order is the day on which it opens.
Value eventToSend(Call& call, const PlayersEvent& event) {
    const Value& entry = event.entry;
    const Sheet sent(ValueMap{{"T", inLanguage(call, entry["title"])},
                              {"I", entry["icon"]},
                              {"PRI", entry["phaseIcon"]},
                              {"QC", event.questCount()},
                              {"ET", event.secondsLeft()},
                              {"PR", entry["phases"]}});
    for (int order = 1; const Value& page : entry["pages"].list())
        sent[page["id"].text()] =
            ValueMap{{"T", inLanguage(call, page["title"])}, {"Ct", inLanguage(call, page["text"])}, {"O", order++}};
    for (const EventQuest& quest : event.openQuests()) {
        const Sheet tab = sent.section(quest.page["id"].text()).section(quest.tab["id"].text());
        tab["T"] = inLanguage(call, quest.tab["title"].isNone() ? quest.page["title"] : quest.tab["title"]);
        tab["O"] = quest.tab["id"];
        tab[quest.uid] = questToSend(call, event, quest);
    }
    return sent.value();
}

Value getEvents(Call& call) {
    ValueMap events, phases;
    for (const Value& entry : runningEvents(call)) {
        const PlayersEvent event(call, entry);
        events[entry["id"].text()] = eventToSend(call, event);
        if (event.record().has("phase")) phases[entry["id"].text()] = event.record().get("phase");
    }
    return ValueMap{{"ActivityQuest", events}, {"ActivityQuestPhaseRecord", phases}};
}

Value finishEventQuest(Call& call) {
    for (const Value& entry : runningEvents(call)) {
        const PlayersEvent event(call, entry);
        for (const EventQuest& quest : event.openQuests()) {
            if (quest.uid != call.text("id")) continue;
            const int progress = event.progressOf(quest);
            if (progress == QuestRules::closed || !isMet(quest.target(), progress)) refuse(notAllowed);
            event.setProgress(quest, QuestRules::closed);
            return quests::payReward(call, quest.row["items"].map());
        }
    }
    refuse(eventIsOver);
}

/// The quests that are done are counted in the ledger, whatever the client says.
Value collectPhases(Call& call) {
    const List<Value> running = runningEvents(call);
    const auto entry =
        std::ranges::find_if(running, [&](const Value& each) { return each["id"] == call.integer("index"); });
    if (entry == running.end()) refuse(eventIsOver);
    const PlayersEvent event(call, *entry);
    const int done =
        std::ranges::count_if(event.openQuests(), [&](const EventQuest& quest) { return event.isDone(quest); });

    const Sheet items(ValueMap{}), record = event.record();
    for (const auto& [percent, reward] : event.entry["phases"].map()) {
        const int phase = valueAs<int>(percent);
        if (phase <= record.number("phase") || phase * event.questCount() > done * wholePercent) continue;
        record["phase"] = phase;
        for (const auto& [itemId, amount] : reward.map()) items.add(itemId, amount.integer());
    }
    if (items.empty()) refuse(notAllowed);
    giveAll(call, items.entries());
    return ValueMap{{"reward", items.value()}};
}

const ProgressListener listener{countForEvents};

const Routes routes{{"quest/getactivityquestlist", getEvents},
                    {"quest/finishactivityquest", finishEventQuest},
                    {"quest/finishactivityquestphase", collectPhases}};

} // namespace

} // namespace server::events
