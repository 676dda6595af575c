#pragma once
#include "engine/core/Core.h"

/// The practice server: a portal and a game server for one machine. docs/server.md tells how to add a request.
namespace server {

using namespace engine;

/// A map in what the server keeps, such as a ledger or a part of one. Copies are views of the same map.
/// Members need no declaring: one that is missing reads as 0 or empty, and appears when it is written.
class Sheet {
public:
    explicit Sheet(Value map) : members(std::move(map)) {}

    bool empty() const { return entries().empty(); }
    bool has(std::string_view key) const { return entries().contains(key); }
    const Value& get(std::string_view key) const { return members[key]; }
    std::int64_t number(std::string_view key) const { return get(key).toInteger().value_or(0); }
    std::string text(std::string_view key) const { return get(key).text(); }

    /// For writing: `ledger["name"] = name`.
    Value& operator[](std::string_view key) const { return entries()[key]; }
    /// Answers the new number.
    std::int64_t add(std::string_view key, std::int64_t amount) const;
    void erase(std::string_view key) const { entries().erase(key); }

    /// The map or list under a key, made when it is missing.
    Sheet section(std::string_view key) const;
    ValueList& list(std::string_view key) const;

    ValueMap& entries() const { return members.map(); }
    /// To put the map into a reply as it is.
    const Value& value() const [[clang::lifetimebound]] { return members; }

private:
    Value members;
};

/// What a map holds, without the names; empty for anything else.
inline ValueList membersOf(const Value& map) { return map.isMap() ? map.map().values() : ValueList(); }

} // namespace server
