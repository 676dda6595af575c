#include "engine/core/Files.h"
#include "server/Routes.h"
#include "server/frame/ServerState.h"

namespace server::orders {

namespace {

Value addMishap(Call& call, Mishap mishap) {
    call.state.mishaps.add(call.text("path"), std::move(mishap));
    return {};
}

Value addVerdict(Call& call, std::string name, std::string body) {
    return addMishap(
        call,
        {.kind = Mishap::Kind::answer, .name = std::move(name), .body = std::move(body), .yieldsToKeptReply = true});
}

Value addAnswer(Call& call, std::string name, std::string body, int status = 200) {
    return addMishap(
        call, {.kind = Mishap::Kind::answer, .name = std::move(name), .status = status, .body = std::move(body)});
}

Value refuseRequest(Call& call) {
    constexpr int featureIsOff = 1012;
    const int errorId = call.has("errorId") ? call.integer("errorId") : featureIsOff;
    return addVerdict(call, "refuse", toJson(ValueMap{{"error_id", errorId}}));
}

/// A text that begins with "@" names a file of the data folder, for what is too long for a request.
Value answer(Call& call) {
    const std::string text = call.text("body");
    if (!text.starts_with('@')) return addVerdict(call, "answer", text);
    const std::string name = text.substr(1);
    if (!isPlainFileName(name)) refuseWithMessage("A file of the data folder is expected.");
    const Result<std::string> body = readFile(concat(call.state.folders.data, '/', name));
    if (!body) refuseWithMessage(body.error());
    return addVerdict(call, "answer", *body);
}

Value rubbish(Call& call) {
    return addAnswer(call, "rubbish", "<html>\xff\xfe Please log in to the hotel's network {\"error");
}

Value fail(Call& call) {
    return addAnswer(call, "fail", "Failed by order.", call.has("status") ? call.integer("status") : 500);
}

Value delay(Call& call) {
    return addMishap(call, {.kind = Mishap::Kind::delay, .name = "delay", .seconds = call.body()["seconds"].number()});
}

Value stall(Call& call) { return addMishap(call, {.kind = Mishap::Kind::stall, .name = "stall"}); }

Value cut(Call& call) { return addMishap(call, {.kind = Mishap::Kind::cut, .name = "cut"}); }

Value pass(Call& call) { return addMishap(call, {}); }

Value release(Call& call) {
    call.state.mishaps.release();
    return {};
}

Value behave(Call& call) {
    call.state.mishaps.clear();
    return {};
}

Value expire(Call& call) {
    call.state.accounts.endAllSessions();
    return {};
}

Value version(Call& call) {
    call.state.requiredVersion = call.body()["required"].text();
    call.state.updateUrl = call.has("updateUrl") ? call.text("updateUrl") : call.serverUrl() + "update";
    return {};
}

/// A word that is no JSON stands for itself.
Value valueOf(const Call& call) {
    const Result<Value> parsed = parseJson(call.text("value"));
    return parsed ? *parsed : Value(call.text("value"));
}

Value status(Call& call) {
    call.state.statusOverrides[call.text("member")] = valueOf(call);
    return {};
}

Value clock(Call& call) {
    if (!call.has("change")) return call.now();
    const std::string change = call.text("change");
    if (change == "stop") call.state.clock.stop();
    else if (change[0] == '+' || change[0] == '-') call.state.clock.set(call.now() + call.integer("change"));
    else call.state.clock.set(call.wideInteger("change"));
    return {};
}

Value seed(Call& call) {
    Random::shared() = Random(call.wideInteger("number"));
    return {};
}

Value ledger(Call& call) {
    return call.ledgerOf(call.has("account") ? call.wideInteger("account") : call.accountId()).value();
}

Sheet topicOf(const Call& call) {
    if (!staysInsideFolder(call.text("topic"))) throw Fault("There is no such topic.");
    return call.shared(call.text("topic"));
}

Value shared(Call& call) { return topicOf(call).value(); }

Value writeMember(const Call& call, Sheet sheet) {
    List<std::string> keys = split(call.text("member"), ".");
    if (keys.size() > deepestJsonNesting) throw Fault("That member lies too deep.");
    const std::string last = keys.removeLast();
    for (const std::string& key : keys) sheet = sheet.section(key);
    sheet[last] = valueOf(call);
    return {};
}

Value set(Call& call) { return writeMember(call, call.ledger()); }
Value share(Call& call) { return writeMember(call, topicOf(call)); }

const Orders orders{
    {"refuse path [errorId]", refuseRequest},
    {"answer path body", answer},
    {"rubbish path", rubbish},
    {"fail path [status]", fail},
    {"delay path seconds", delay},
    {"stall path", stall},
    {"cut path", cut},
    {"pass path", pass},
    {"release", release},
    {"behave", behave},
    {"expire", expire},
    {"version [required] [updateUrl]", version},
    {"status member value", status},
    {"clock [change]", clock},
    {"seed number", seed},
    {"ledger [account]", ledger},
    {"shared topic", shared},
    {"set member value", set},
    {"share topic member value", share},
};

} // namespace

} // namespace server::orders
