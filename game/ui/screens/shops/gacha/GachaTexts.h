#pragma once
#include "game/rules/GachaRules.h"

/// What the gacha's cards, its draw panel and its end panel all say of a draw, as of now.
namespace GachaTexts {

/// The number, or that it is free.
std::string Price(const GachaKind& kind);
/// When the next free coin or gem draw comes. `coinDueKey` tells of the free coin draws that are left.
std::string FreeDrawTimer(GachaType type, std::string_view coinDueKey);
/// How far the guaranteed single gem draw is.
std::string Guarantee();

} // namespace GachaTexts
