#pragma once
#include "server/Call.h"

namespace server {

/// The order `veteran` turns an account into one that has been played for months. The level, the goods, the heroes and
/// the stages come first; then each feature adds its own share, from a constant beside its handlers:
///
///     const VeteranShare veteranShare{[](Call& call) { partOf(call, "stamps")["0"] = 5; }};
struct VeteranShare {
    explicit VeteranShare(void (*grant)(Call& call));
};

/// Gives what the caller lacks of that amount, so that a share may be granted twice.
void stockUp(Call& call, std::string_view itemId, std::int64_t amount);

/// Takes nothing away from what the account has already.
void makeVeteran(Call& call);
/// Makes the account's player, with the head start that the orders `veteran` and `taught` have promised to new ones.
void welcomePlayer(Call& call);

} // namespace server
