#include "server/requests/quests/Charges.h"

#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Mailbox.h"
#include "server/Progress.h"
#include "server/Tables.h"

namespace server::charges {

namespace {

/// The first purchase is made once in a lifetime; the others begin anew with each round.
Sheet countsOf(Call& call, const Value& charge) {
    const bool isFirstPurchase = charge["Type"] == static_cast<int>(ActivityKinds::FirstCharge);
    return recordOfRound(call, "charges", charge["ChargeID"].integer(),
                         isFirstPurchase ? Round() : roundOf(call, charge));
}

/// The calendar holds a text's key, which serves for every language.
void addInAllLanguages(ValueMap& entry, std::string_view member, const Value& text) {
    for (const char* language : {"TW", "CN", "US", "KR", "JP"}) entry[concat(member, '-', language)] = text;
}

const ProgressListener purchaseListener{[](Call& call, const ProgressReport& report) {
    if (report.type == QuestType::ChargeMoney) countPurchase(call, report.value);
}};

} // namespace

ValueList chargesOf(Call& call) {
    ValueList charges;
    for (const Value& charge : calendarOf(call, "charges")) {
        const Round round = roundOf(call, charge);
        ValueMap sent{{"Start_Time", round.start},
                      {"End_Time", round.end},
                      {"Count", countsOf(call, charge).number("count")},
                      {"Value", countsOf(call, charge).number("sum")},
                      {"RewardList", toJson(attachmentsOf(charge["items"].map()))}};
        for (const char* member : {"ChargeID", "Type", "Group", "Limit", "Max", "Receive", "Heap"})
            sent[member] = Sheet(charge).number(member);
        addInAllLanguages(sent, "Tip", charge["Tip"]);
        charges.add(sent);
    }
    return charges;
}

ValueList groupsOf(Call& call) {
    ValueList groups;
    for (const Value& group : calendarOf(call, "chargeGroups")) {
        ValueMap sent{{"GroupID", group["GroupID"]}};
        for (const char* text : {"Title", "Content"}) addInAllLanguages(sent, text, group[text]);
        groups.add(sent);
    }
    return groups;
}

void countPurchase(Call& call, int amount) {
    for (const Value& charge : calendarOf(call, "charges")) {
        if (amount < 1 || !roundOf(call, charge).isRunning(call)) continue;
        const auto term = [&charge](const char* member) { return truncateToInt(Sheet(charge).number(member)); };
        const ActivityRules::ChargeTerms terms{term("Limit"), term("Max"), term("Receive"), term("Heap")};
        const Sheet counts = countsOf(call, charge);
        const ActivityRules::ChargeCount before{truncateToInt(counts.number("count")),
                                                truncateToInt(counts.number("sum"))};
        const ActivityRules::ChargeCount after = terms.After(before, amount);
        counts["count"] = after.count;
        counts["sum"] = after.sum;

        const Letter letter = Letter::fromSample(samples()["purchaseBonusMail"], charge["items"].map());
        for (int count = before.count; count < after.count; ++count) sendMail(call, call.ledger(), letter);
    }
}

} // namespace server::charges
