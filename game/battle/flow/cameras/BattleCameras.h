#pragma once
#include "game/foundation/Engine.h"

#include <array>

class BossHPHandler;
class BossViewHandler;
class CutIns;
class ResistBreak;
namespace engine {
class Camera;
class Material;
} // namespace engine

/// What `ZephMainController` remembers about the view. The battle has one camera, which follows the player's hero
/// (`SmoothFollow`), and one for the HUD. Whoever borrows the first, or blanks a part of the scene, needn't remember
/// how things were: `ResetCamera` puts back the values below.
///
///     CutIns        shots that circle a point in slow motion
///     ResistBreak   the close-up of a boss whose guard has been broken
class BattleCameras : public Object {
public:
    /// How the camera follows, in one `CameraMode`.
    struct Framing {
        float rotationDampingSpeed = 0, distance = 0, height = 0, farPlane = 0;
    };

    /// The scene's own values, noted in its first frame.
    Framing origin;
    float originFieldOfView = 0, originNearPlane = 0;
    Vec3 originEuler;
    LayerMask mainCameraCullingMask, UICameraCullingMask;

    Ref<Camera> hudCamera;
    Ref<CutIns> cutIns;
    Ref<ResistBreak> resistBreak;
    /// By `EleaderArrowEenableType`.
    std::array<bool, 3> enableLeaderArrow{};
    Ref<Material> deadMaterial, eliteMaterial;

    // Made when first needed
    Ref<BossViewHandler> bossView;
    Ref<BossHPHandler> bossBars;
    Ref<SceneObject> translateObject;
};
