#pragma once
#include "server/Ledger.h"

namespace server::shops {

/// The waits for free draws, under the numbers by which "gacha/getcountdown" sends them.
enum class FreeDraw { coin = 1, gem, vip, lottery };

/// From one to the next.
std::int64_t waitSecondsOf(FreeDraw draw);

inline std::int64_t secondsUntil(Call& call, FreeDraw draw) {
    const Sheet ends = partOf(call, "freeDraws");
    const std::string key = concat(static_cast<int>(draw));
    call.limitWait(ends, key, waitSecondsOf(draw));
    return call.secondsUntil(ends.number(key));
}

/// The client counts whole seconds, so it may ask in the last one.
inline bool isWaitOver(Call& call, FreeDraw draw) { return secondsUntil(call, draw) <= 1; }

inline void startWait(Call& call, FreeDraw draw) {
    partOf(call, "freeDraws")[concat(static_cast<int>(draw))] = call.now() + waitSecondsOf(draw);
}

} // namespace server::shops
