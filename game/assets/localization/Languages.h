#pragma once
#include "game/foundation/Engine.h"

/// The codes of the languages that the game knows.
struct Languages {
    static constexpr std::string_view CHT = "zh-TW";
    static constexpr std::string_view CHS = "zh-CN";
    static constexpr std::string_view ENG = "en-US";
    static constexpr std::string_view KOR = "ko-KR";
    static constexpr std::string_view JPN = "ja";

    static bool IsValid(std::string_view code) {
        return code == CHT || code == CHS || code == ENG || code == KOR || code == JPN;
    }
    static void Validate(std::string_view code) {
        if (!IsValid(code)) throw Fault(concat("Invalid language ", code));
    }
};
