#pragma once
#include "engine/widgets/Widgets.h"

/// A finger on its middle would touch it.
bool isInReach(const engine::TouchArea& area);

/// Chooses what to touch next, like somebody who wants to see everything. It remembers which controls each touch has
/// brought to light, tries those that it hasn't yet, and finds its way back to the ones that it has passed by. The
/// cells of a list are one kind of control, of which it tries a few, so that a full bag doesn't drown its window's few
/// buttons.
class Curiosity {
public:
    /// Something untried, which may be scrolled out of sight, or the first step towards it. Nothing when the way
    /// there leads back, or all has been tried.
    engine::Ref<engine::TouchArea> next(engine::Random& random);
    /// Anything that a finger can reach, but rather what has been touched less often.
    engine::Ref<engine::TouchArea> any(engine::Random& random);

    /// The names of the controls that it tries before their neighbours.
    engine::List<std::string> favourites;

private:
    struct Kind {
        /// Equal for those that came to light together, and greater for later ones.
        int firstSeen = 0;
        /// The most that were on offer at once.
        int members = 0;
        /// How often it was touched, and how often a step was taken towards it.
        int touches = 0, pursuits = 0;
        /// The kinds that were new on the screen after a touch.
        engine::List<std::string> reveals;
    };
    struct Offer {
        engine::Ref<engine::TouchArea> area;
        std::string path, kind;
        bool isInReach;
    };

    /// Fills `offers`, and credits the last touch with what is new among them.
    void look();
    bool isUntried(const std::string& kind);
    /// So a feature is seen to its end before the next is begun.
    engine::List<std::string> newestUntried();
    /// The kind on offer from which the fewest touches lead to one of them; empty when none does.
    std::string firstStepTo(const engine::List<std::string>& goals, engine::Random& random);
    template<class F> const Offer* draw(engine::Random& random, F qualifies) const;
    engine::Ref<engine::TouchArea> take(const Offer* offer);

    engine::Dictionary<std::string, Kind> kinds;
    engine::Dictionary<std::string, int> touchesByPath;
    engine::List<Offer> offers;
    /// The last touch, and how many windows were open at it.
    std::string lastKind;
    int lastWindowCount = 0;
};
