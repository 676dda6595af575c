#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;

/// The power of a piece of equipment, in all and by kind.
struct PartPowers {
    /// At that enhance level, or else at its own. No piece has no power.
    static PartPowers Of(const Ref<Item>& piece, std::optional<int> level = {});
    /// Of the least that a piece of its kind can have.
    static PartPowers Lowest(Item& piece);

    int total = 0;
    std::array<int, 3> byKind{}; ///< attack, defence and healing
};

/// A number in the template "UILocal/Prefabs/Hero/PartValue", which is green with an arrow up when `change` is above 0,
/// red with an arrow down when it is below, and else white.
void ShowPartValue(const SceneObject& value, std::string_view text, int change);
