#pragma once
#include "server/Call.h"

// The sample players of the practice world. The order `populate` makes them once, from a seed and the names in
// "Server/Inhabitants.json"; ./play gives it, and a test does when it needs company. They are ordinary accounts with
// ordinary ledgers, so a handler asks who is one only to act in its place: to accept an application, or to say a line.
namespace server {

/// Gives each inhabitant its part in a feature, from a constant beside the feature's handlers. All of them have their
/// level, heroes and guild by then, and they come in turn, the strongest first:
///
///     const InhabitantShare inhabitantShare{[](Call& inhabitant) { takeNextArenaRank(inhabitant); }};
struct InhabitantShare {
    explicit InhabitantShare(void (*grant)(Call& inhabitant));
};

bool isInhabitant(std::int64_t accountId);
/// The strongest first; empty while the world isn't populated.
List<std::int64_t> inhabitantIds(const Call& call);

/// "Server/Inhabitants.json".
const Value& inhabitantSamples();

} // namespace server
