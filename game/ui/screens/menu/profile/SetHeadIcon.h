#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

namespace engine {
class Texture;
}

/// Makes the button on its object show a fixed portrait, and name its hero when it is tapped.
class SetHeadIcon : public Component {
public:
    Ref<Picture> TextureCtrl;
    Ref<Texture> IconTexture;
    int HeroID = 0;

private:
    static const Type description;

    void whenStarted() override;
};
