#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIWindow;
class Relic;
class RelicRecord;
class ScreenLink;
enum class VersionControl;

// What the windows of relics and runes have in common.

RelicRecord& TheRelics();

/// A line for each attribute that it gives every hero, its runes aside.
std::string RelicAttributeText(const Relic& relic);
/// Names the heroes to whom it gives twice as much.
std::string RelicFavourText(const Relic& relic);
/// Widens a tiled sprite to the relic's stars.
void ShowStarRow(Sprite& row, const Relic& relic);

/// The relics, the runes and the chess board lead into one another. Shows the button while that feature is open, and
/// has it put the feature's window in the place of this one, if `mayLeave` agrees.
void LinkToSibling(CUIWindow& window, Button& button, const ScreenLink& sibling, VersionControl featureSwitch,
                   std::string_view feature, bool (*mayLeave)() = nullptr);

/// Notes what relics, runes and the chess board add to the first hero's power, to show later how that has changed.
/// Without that hero it shows nothing.
class SharedPowerWatch {
public:
    SharedPowerWatch() : before(Measure()) {}
    void ShowChange() const;
    /// The same as an action that ends with its owner.
    Action ShownBy(Component& owner) const {
        return {&owner, [watch = *this] { watch.ShowChange(); }};
    }

private:
    static std::optional<int> Measure();

    std::optional<int> before;
};
