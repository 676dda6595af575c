#pragma once
#include "server/Ledger.h"

namespace server::shops {

/// The waits for free draws, under the numbers by which "gacha/getcountdown" sends them.
enum class FreeDraw { coin = 1, gem, vip, lottery };

inline std::int64_t secondsUntil(Call& call, FreeDraw draw) {
    return call.secondsUntil(partOf(call, "freeDraws").number(concat(static_cast<int>(draw))));
}

/// The client counts whole seconds, so it may ask in the last one.
inline bool isWaitOver(Call& call, FreeDraw draw) { return secondsUntil(call, draw) <= 1; }

inline void startWait(Call& call, FreeDraw draw, std::int64_t seconds) {
    partOf(call, "freeDraws")[concat(static_cast<int>(draw))] = call.now() + seconds;
}

} // namespace server::shops
