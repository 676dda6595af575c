#pragma once
#include "game/rules/NoticeKind.h"
#include "server/Call.h"

namespace server {

/// What a player has done, in the numbers from which the client words it.
struct Notice {
    NoticeKind kind = NoticeKind::None;
    std::string name = {}; ///< the caller's unless given; for `Arena`, "player:opponent"
    int heroId = 0;
    std::string itemId = {}; ///< for `Forged`, "before:after"
    std::int64_t number = 0; ///< by kind: a row, a rank, a text's number or an amount
};

/// Tells everybody of it, on the news line and in the world's chat.
void announce(const Call& call, const Notice& notice);

/// Tells of the gear among these items that is purple or better. A player makes such news only a few times a day, so
/// that a busy one leaves room for the others.
void announceFinds(Call& call, NoticeKind kind, const ValueMap& items);

} // namespace server
