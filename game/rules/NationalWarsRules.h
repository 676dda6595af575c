#pragma once
#include "engine/core/Core.h"

/// The map of the national wars. A place has an id from 0, and a number that is one more; areas count from 0.
namespace NationalWarsRules {

inline constexpr int placeCount = 29, areaCount = 6;
/// How long a team holds a place that nobody takes from it.
inline constexpr int holdSeconds = 8 * 3600;

/// A run of places.
struct Area {
    engine::List<int> PlaceIDs() const {
        engine::List<int> ids;
        for (int i = 0; i < placeCount; ++i) ids.add(startPlaceNum - 1 + i);
        return ids;
    }

    int startPlaceNum = 0, placeCount = 0;
};
inline constexpr Area areas[areaCount]{{1, 4}, {5, 4}, {9, 5}, {14, 5}, {19, 6}, {25, 5}};

inline int AreaOf(int placeID) {
    const auto hasBegun = [placeID](const Area& area) { return area.startPlaceNum - 1 <= placeID; };
    return static_cast<int>(std::ranges::count_if(areas, hasBegun)) - 1;
}

/// The area's row in the table "system_open_level".
inline std::string FeatureOf(int area) { return engine::concat("NationalWarsArea", area + 1); }

/// The "errorCode" of a reply: another player was quicker, or is fighting for the place just now.
inline constexpr std::string_view placeChangedHands = "1001", placeIsUnderAttack = "1002";

} // namespace NationalWarsRules
