#pragma once
#include "game/foundation/Engine.h"

/// A stretch of a rich text that isn't drawn as letters: a line break, or a name that an icon stands in for.
struct SplitInfo {
    SplitInfo() = default;
    SplitInfo(bool changeLine, int length) : m_bChangeLine(changeLine), m_iLength(length) {}
    SplitInfo(int length, std::string spriteName) : m_iLength(length), m_sSpriteName(std::move(spriteName)) {}

    bool m_bChangeLine = false;
    int m_iLength = 0; ///< in 16-bit units
    std::string m_sSpriteName;
};
