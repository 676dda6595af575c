#pragma once
#include "engine/widgets/Widgets.h"

/// Chooses what to touch next, like somebody who wants to see everything: rather what has been touched less often, and
/// what has led to a screen where much is still untried. The cells of a list count as one kind of control, so that a
/// full bag doesn't drown its window's few buttons.
class Curiosity {
public:
    enum class Reach { now, afterScrolling };

    /// Nothing when the screen offers nothing. What it answers counts as touched, unless it is scrolled out of sight.
    engine::Ref<engine::TouchArea> choose(engine::Random& random, Reach reach);

private:
    struct Kind {
        int touches = 0;
        /// The windows that a touch has opened.
        engine::List<std::string> opens;
    };
    struct Offer {
        engine::Ref<engine::TouchArea> area;
        std::string path, kind;
    };

    void noteOutcome(const engine::List<std::string>& windows);
    float appeal(const std::string& kind, int lookAhead) const;

    engine::Dictionary<std::string, Kind> kinds;
    engine::Dictionary<std::string, int> touchesByPath;
    engine::Dictionary<std::string, engine::List<std::string>> kindsByWindow;

    /// The last touch, and the windows that were open at it.
    std::string lastKind;
    engine::List<std::string> lastWindows;
};
