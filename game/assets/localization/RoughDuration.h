#pragma once
#include "game/assets/localization/FillText.h"

/// A duration in the largest unit of which it has a whole one. `keys` name the texts for days, hours, minutes and
/// seconds, each with the placeholder "%t".
inline std::string RoughDuration(std::int64_t seconds, const std::array<const char*, 4>& keys) {
    constexpr int unitSeconds[] = {86400, 3600, 60, 1};
    std::size_t unit = 0;
    while (unit + 1 < keys.size() && seconds < unitSeconds[unit]) ++unit;
    return FillText(keys[unit], {{"%t", std::max<std::int64_t>(seconds, 0) / unitSeconds[unit]}});
}

/// The same in the words of a countdown: "2 d", "5 min".
inline std::string RoughTimeLeft(std::int64_t seconds) {
    return RoughDuration(seconds, {"UI420005", "UI420006", "UI420007", "UI420008"});
}

/// And of the past: "2 d ago".
inline std::string RoughTimeAgo(std::int64_t seconds) {
    return RoughDuration(seconds, {"UI20221", "UI20222", "UI20223", "UI20224"});
}
