#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

namespace engine {
class PositionTween;
}

/// The figure of the hero who has just taken over. It slides in from the left edge, fades, and waits outside again.
class HUDCharacterPIC : public Component {
public:
    void Initialize(float screenHeight);
    void resizeWithScreenHeight(float screenHeight);
    /// The picture is one of "Texture/Figure".
    void RunProcess(std::string_view picture, bool flip);
    /// Back to where it waits.
    void InitProcess();

    Ref<Picture> mainTexture, mainTextureMirror, frameTexture;

private:
    static const Type description;

    Ref<PositionTween> tpMove;
    Ref<AlphaTween> tpAlpha;
    Vec3 startPos, endPos;
};
