#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The black bars above and below a scene of the story. They slide on real time, whatever the battle's speed.
class HUDMovieScreen : public Component {
public:
    /// `done` runs once: at the end of the slide, or when another slide takes its place.
    void Show(const Action& done = {}) { BeginSlide(1, done); }
    void Hide(const Action& done = {}) { BeginSlide(-1, done); }
    /// Places the bars as they are that far into sliding in.
    void UpdateMovieScreen(float seconds);

    float duration = 1;
    int height = 100;
    /// Each has `EdgeAnchors` to its edge of the screen.
    Ref<Sprite> top, bottom;

private:
    static const Type description;

    void update() override;

    void BeginSlide(int newDirection, const Action& done);

    /// 1 in, -1 out, 0 at rest.
    int direction = 0;
    float slideSeconds = 0;
    Action whenSlid;
};
