#pragma once
#include "game/foundation/Engine.h"

#include <compare>

/// A version of two to four numbers, such as "1.2.0". A part that is absent is lower than any: 1.2 comes before 1.2.0.
struct DottedVersion {
    static constexpr int absent = -1;

    static Result<DottedVersion> Parse(std::string_view text);
    std::string ToString() const;
    friend auto operator<=>(const DottedVersion&, const DottedVersion&) = default;

    std::array<int, 4> parts{0, 0, absent, absent};
};
