/*
 * Runs a server process for a test and points the game's web addresses at it. Control goes through
 * text orders, while `ask` and `askPortal` post requests as the game's client would. Both kinds of
 * request share the token in `CWebService`, so a login made here also holds for the game. Client
 * and server keep separate clocks, which the constructor, `skip` and `logIn` bring together.
 */
#include "tests/support/PracticeServer.h"

#include "engine/app/LaunchOptions.h"
#include "engine/app/ServerOrders.h"
#include "engine/net/HttpTransfer.h"
#include "engine/net/WebAddress.h"
#include "game/net/CWebService.h"

using WebService::CWebService;

// `process` is declared before `assetsFolder`, so its folder exists when this default path is
// built from it.
PracticeServer::PracticeServer(std::string assetsFolder)
    : assetsFolder(assetsFolder.empty() ? dataFolder() + "/files/assets" : std::move(assetsFolder)) {
    // No port is known yet. The one the server really listens on is read back from its port file,
    // and `url()` is right only after that.
    start(0);
    order(concat("clock ", truncateToInt64(Clocks::device())));
    order("calendar off"); // or its events would change prices and offers
    leadTheGameHere();
}

void PracticeServer::giveWayTo(int port) {
    process.giveWayTo(port);
    leadTheGameHere();
}

void PracticeServer::leadTheGameHere() const {
    LaunchOptions::current.server = url();
    CWebService::m_sAreaURL = url() + "/area/";
    CWebService::m_sPortalURL = url() + "/portal/";
    CWebService::m_sBaseURL = url() + "/game/";
}

// The time has to be read first, because `start` ends the old process. After `kill` there is
// nobody to ask, so the text stays empty and no time is set. The port is kept, so the game's
// addresses remain valid.
void PracticeServer::restart() {
    const std::string time = process.isRunning() ? order("clock") : "";
    start(process.port());
    if (!time.empty()) order("clock " + time);
}

std::string PracticeServer::order(std::string_view text) { return *orderServer(url(), text); }

void PracticeServer::skip(int seconds) {
    order(concat("clock +", seconds));
    Clocks::skip(seconds);
}

// Three requests that build on each other: the first yields the account, the second a code, and
// the third uses that code as the password. Each sends the token that the latest reply carrying
// one has left, so their order matters.
std::int64_t PracticeServer::logIn(std::string_view device) {
    constexpr int guest = 1, gameServer = 10000;
    const Value account = askPortal("login/login", {{"type", guest}, {"username", device}})["account_id"];
    const Value code = askPortal("login/select_server", {{"server_id", "1"}})["code"];
    const Value login = ask("login/login", {{"type", gameServer}, {"username", account.text()}, {"password", code}});
    // The client takes over the server's time from the reply.
    Clocks::setServer(login["server_utc_time"].number());
    return account.integer();
}

Value PracticeServer::ask(std::string_view action, const ValueMap& params, std::string_view qid) {
    return post(concat("/game/", action), params, qid);
}

Value PracticeServer::askPortal(std::string_view action, const ValueMap& params, std::string_view qid) {
    return post(concat("/portal/", action), params, qid);
}

Value PracticeServer::ledger() { return *parseJson(order("ledger")); }

ValueList PracticeServer::requests(std::string_view action) const {
    ValueList entries = process.readJsonLines("requests.log");
    if (!action.empty()) entries.removeIf([action](const Value& entry) { return entry["action"] != action; });
    return entries;
}

void PracticeServer::addFile(std::string_view path, std::string_view bytes) {
    if (const Result<> written = writeFile(concat(dataFolder(), "/files/", path), bytes); !written)
        throw Fault(written.error());
}

// Every new process, a restarted one included, gets its clock stopped and its seed set again
// before a test can use it.
void PracticeServer::start(int port) {
    process.start({programFolder() + "/dawnbrand-server", "--data", dataFolder(), "--assets", assetsFolder, "--port",
                   concat(port), "--port-file", process.portFile()});
    order("clock stop");
    order("seed 1");
}

Value PracticeServer::post(const std::string& path, const ValueMap& params, std::string_view qid) {
    constexpr int patienceMilliseconds = 120000;
    // The JSON is escaped, since an & inside it would otherwise end the field. `qid` goes in as it
    // is, so it must already be fit for a form.
    const HttpCall call{.url = url() + path,
                        .method = "POST",
                        .headers = {{"GAME_TOKEN", CWebService::m_sToken}},
                        .body = concat("params=", escapeFormValue(toJson(params)), "&qid=", qid)};
    const Ref<HttpTransfer> reply = HttpTransfer::perform(call, patienceMilliseconds);
    if (!reply->error().empty()) throw Fault(concat(path, ": ", reply->error(), ": ", reply->body()));
    // A reply without this header leaves the earlier token in force.
    for (const HttpHeader& header : reply->headers())
        if (header.name == "TOKEN") CWebService::m_sToken = header.value;
    return *parseJson(reply->body());
}
