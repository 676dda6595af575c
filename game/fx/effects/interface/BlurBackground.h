#pragma once
#include "engine/scene/World.h"
#include "game/foundation/Engine.h"

namespace engine {
class Camera;
class Material;
class RenderTexture;
} // namespace engine

/// A soft, frozen picture of the screen, as the backdrop of a menu. It sits on a plane that covers the screen, and
/// keeps that plane hidden until the first `Blur`.
///
/// While it lives the interface's camera also draws the layer "Default": keep that camera away from the scenery.
class BlurBackground : public Component {
public:
    /// Takes a picture of the scene and the interface as they are now, and shows it blurred.
    void Blur();

    /// Rounds of blurring; more is softer.
    int times = 3;
    /// The layers that stay out of the picture. The plane's own is always among them.
    List<std::string> UnvisibleMask;

private:
    static const Type description;

    void whenStarted() override { SetUp(); }
    void whenDestroyed() override;

    void SetUp();
    void FindCameras();
    void DrawIntoPicture(const Camera& source, bool overScene);
    void BlurPicture();

    Ref<Material> matV, matH, mat;
    Ref<Camera> _cam; ///< draws only when asked, in the place of the other two
    Ref<Camera> _mainCam, _uiCam;
    Ref<RenderTexture> rt1;
    LayerMask oriUICameraLayer;
    bool bInit = false;
};
