#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Camera;
class Label;
class Panel;
class SoundClip;
} // namespace engine

/// The top of a movie's template under "Movies/": what shows while the movie plays, with a camera of its own.
class MovieView : public Component {
public:
    float lengthSeconds = 0;
    Ref<SoundClip> soundtrack;
    Ref<Camera> camera;
    Ref<Panel> screen;
    Ref<Label> Subtitle;

private:
    static const Type description;

    void Tap();
    void Skip();
};
