#pragma once
#include "server/Call.h"

// What an account's heroes are worth, by the formulas that the client uses (game/worth). `PlayerView` is the way to it.
namespace server {

/// The hero as somebody else sees it who has hired it: without its bonds.
int powerAlone(const Value& hero);
/// The power that a hero's bonds add to its own.
int powerOfBonds(const Value& ledger, int heroId);
/// What the owner's VIP level makes of bonds, in percent.
float bondRateOf(const Value& ledger);
/// What the account adds to the power of each of its heroes.
int powerForAll(const Call& call, const Value& ledger);
/// What the chess board gives each hero, in hundredths by the attributes' codes, and the power of that.
ValueMap chessBonusOf(const Call& call, const Value& ledger);
int chessPowerOf(const Call& call, const Value& ledger);

} // namespace server
