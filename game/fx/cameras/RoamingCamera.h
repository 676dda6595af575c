#pragma once
#include "game/foundation/Engine.h"

namespace engine {
struct Touch;
}

/// Lets the player drag the camera over the map while their hero waits to revive. The battle enables it in place of
/// `SmoothFollow`.
///
/// A drag moves the camera a fixed step a frame, and a quick release lets it slide on. `MoveTo` glides to a hero and
/// follows them until the next drag.
class RoamingCamera : public Component {
public:
    /// The bounds of the camera's own place. Pairs in the wrong order are swapped when it starts.
    void Set(float maxX, float minX, float maxZ, float minZ);
    /// Glides until the camera sees that as it saw the hero. A touch ends the glide; a very short one isn't made.
    void MoveTo(const Ref<SceneObject>& targetTransform);
    void MoveTo(Vec3 targetPosition);

    /// From right and ahead on the screen to a vector along the ground.
    Vec3 To3D(float x, float z) const;
    /// One step of a drag; only the direction counts.
    void MoveCamera(float x, float z);
    /// One step of the slide.
    void CameraSlide();

    /// What is moved; its own object unless it is set.
    Ref<SceneObject> m_Camera;
    /// Each that is set gives its bound.
    Ref<SceneObject> BoundaryTop, BoundaryBottom, BoundaryRight, BoundaryLeft;
    float MaxX = 0, MinX = 0, MaxZ = 0, MinZ = 0;
    float itemInertiaMoveDuration = 0.4f;
    /// Moved along, so that the map is heard from where the camera looks.
    Ref<SceneObject> AudioListener;

private:
    static const Type description;

    void whenStarted() override;
    void whenEnabled() override;
    void lateUpdate() override;

    void ReadBounds();
    void HandleTouch(const Touch& touch);
    void Release(Vec2 position);
    /// The step without those of its parts that would cross a bound.
    Vec3 Bounded(Vec3 step) const;
    void BeginGlide(Vec3 targetPosition);
    Routine Glide();

    Vec3 currentPos;
    /// From the hero to the camera.
    Vec3 lengthToTarget;

    // The drag
    bool Moving = false;
    Vec2 beginPos, lastFramePos;
    Vec3 lastMovementDir;

    // The slide
    bool slideCanceled = false;
    Vec3 slideForward;
    float slideSpeed = 0;
    double m_slideEndTime = 0;

    // The glide
    Routine m_glide;
    Ref<SceneObject> moveToTrans;
    Vec3 moveToPos;
    bool isFollowing = false;
};
