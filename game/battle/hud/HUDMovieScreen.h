#pragma once
#include "game/foundation/Engine.h"

/// The black bars above and below a scene of the story.
// Unfinished: all but hiding them.
class HUDMovieScreen : public Component {
public:
    void Show(const Action& done = {});
    void Hide(const Action& done = {});
};
