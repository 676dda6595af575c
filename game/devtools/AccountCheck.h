#pragma once
#include "game/foundation/Engine.h"

class CJsonValue;

/// Compares the account that the client has with the server's ledger. After any request the two must agree.
///
/// Scripts end a day with `send AccountCheck Run`; tests use the rest.
class AccountCheck : public Object {
public:
    /// Loads the account anew and logs an error for each difference. Then it enters the lobby again, whose screens
    /// belong to the old account.
    static void Run();

    /// Loads the account anew, and what a login leaves for the lobby to ask for.
    static void Load(const Action& onLoaded);
    /// All that the client keeps of the account between logins, in a form that ignores orders that mean nothing. Each
    /// topic and manager adds its part; see `AccountParts`.
    static Value Account();
    /// The progress of the player's quests, activity quests and level gifts, and the activity points.
    static Value Quests();
    /// A line for each hero whose power the server works out differently. `album` is its reply to "hero/heroalbum".
    static List<std::string> WorthDifferences(const CJsonValue& album);
    /// A line for each member in which two such states differ. What only one of them can know doesn't count.
    static List<std::string> Differences(const Value& client, const Value& ledger);
    /// The client's clock may be most of a second behind the server's. Takes over what has come back in that second.
    static void ForgiveLateRecovery(const Value& client, const Value& ledger);

private:
    static const Type description;
};
