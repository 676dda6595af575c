#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

namespace engine {
class Camera;
class RenderTexture;
} // namespace engine

/// Shows what a camera sees in a picture widget, and never on the screen itself.
class CUIRenderTexture : public Component {
public:
    /// Without it, the one on its own object.
    Ref<Camera> m_RenderCamera;
    Ref<Picture> m_uiTexture;
    /// The texture is as large as the screen, or else `m_vTextureSize`.
    bool m_AutoTextureSize = true;
    Vec2 m_vTextureSize;

private:
    static const Type description;

    void whenStarted() override;
    void lateUpdate() override;

    Ref<RenderTexture> m_renderTexture;
};
