#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Camera;
class RenderTexture;
} // namespace engine

/// Draws, once a frame, the scene as the floor under the player's hero mirrors it. It sits on the main camera; wet
/// materials get `reflectionCamera->target` as their "_ReflectionTex", and read it at their own place on the screen.
///
/// A plane is a `Vec4` (n, d): the points p with dot(n, p) + d = 0, where n has the length 1.
class ReflectionTextureMaker : public Component {
public:
    /// Hangs the reflection camera below the main one, and gives it its texture.
    void Init();
    Ref<Camera> CreateReflectionCamera(const Camera& source);
    Ref<RenderTexture> CreateTextureFor(const Camera& source) const;
    /// Draws the reflection for that camera, unless it has been drawn in this frame.
    void RenderHelpCameras(const Ref<Camera>& source);
    void ObjectBeingRendered(const Ref<Camera>& source) { RenderHelpCameras(source); }
    /// Does nothing while there is no hero.
    void RenderReflectionFor(const Camera& source);
    static void SaneCameraSettings(Camera& camera);

    /// Takes every point to its mirror image.
    static Mat4 CalculateReflectionMatrix(Vec4 plane);
    /// The mirror through the point, as that camera sees it.
    Vec4 CameraSpacePlane(const Camera& camera, Vec3 point, Vec3 normal, float sideSign) const;
    /// The same projection with the plane as its near plane, so that nothing behind the mirror is drawn.
    static Mat4 CalculateObliqueMatrix(const Mat4& projection, Vec4 clipPlane);
    static float sgn(float number) { return number > 0 ? 1 : number < 0 ? -1 : 0; }

    /// It stays disabled, and is made to draw by hand.
    Ref<Camera> reflectionCamera;
    /// The texture's size as a share of the screen's.
    float quality = 0.75f;
    /// The mirror lies this far above the hero's feet, which keeps the floor itself out of it.
    float clipPlaneOffset = 0.07f;

private:
    static const Type description;

    void lateUpdate() override;

    /// Those that have been drawn for in this frame.
    List<Ref<Camera>> helperCameras;
};
