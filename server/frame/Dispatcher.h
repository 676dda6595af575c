#pragma once
#include "server/Routes.h"
#include "server/frame/ReplyMemory.h"
#include "server/frame/RequestLog.h"
#include "server/frame/ServerState.h"

#include <mutex>

namespace server {

/// Leads each request and order to its handler, one at a time, from whatever thread it comes.
///
///     POST /game/ACTION, /portal/ACTION    a request
///     GET  /portal/ACTION?QUERY            the same, with the query as its parameters
///     GET  /PATH                           a file
///
/// A request first meets the mishap that a tester has ordered for it, which may answer in its place. Then it needs a
/// route, a client that is new enough, and a session, unless the route is for anyone. If it was sent before and its
/// reply got lost, that reply goes out again. Only then does its handler run, and the store commits what it has changed
/// or, after a refusal, forgets it. Holding or cutting the reply off is left to the `Listener`.
class Dispatcher {
public:
    Dispatcher(const ServerFolders& folders, std::string url);

    Outgoing answer(const Incoming& request);
    /// Answers what the order has to print, or status 400 and why it can't be carried out.
    Outgoing obey(const std::string& line);

    /// Safe on any thread.
    bool isStillHeld(const Outgoing& reply) const { return state.mishaps.releases == reply.releases; }

private:
    /// A request taken apart, and what became of it.
    struct Visit {
        std::optional<Service> service; ///< none for a file
        std::string action, qid;
        std::int64_t accountId = 0;
        Value params;
        std::string_view outcome;

        ReplyMemory::Request asked() const { return {accountId, concat(action, ' ', qid), params}; }
    };

    static Visit readVisit(const Incoming& request);
    Outgoing work(const Incoming& request, Visit& visit);
    Outgoing run(const Route& route, Visit& visit);
    Value carryOut(std::string_view line);

    std::mutex lock;
    ServerState state;
    ReplyMemory replies{state.store};
    RequestLog log;
};

} // namespace server
