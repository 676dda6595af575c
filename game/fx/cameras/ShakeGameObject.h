#pragma once
#include "game/foundation/Engine.h"

class CharController;

/// The tremble of something that has been hit: it swings to and fro along one axis, a little less each time. It steps
/// once a frame, at the battle's speed. A monster's movement adds `m_vOffset` itself; other objects are moved from
/// here.
class ShakeGameObject : public Component {
public:
    enum class xyzShakeMode { X, Y, Z };
    static constexpr float c_OffsetMax = 0.2f, c_OffsetMax_Gravity = 0.2f, c_LerpTimer = 1;

    /// Makes it move that object in place of its own.
    void SetIsUI(const Ref<SceneObject>& uiTransform);
    /// Ignored while it shakes, and in the first few frames of its life. 0 as `pOffset` (the first swing's size) or as
    /// `pLerpTimer` (how much of the first swing is over) stands for the default.
    void ShakeObject(bool pUseGravity, bool pNeedUpdatePos, xyzShakeMode pMode, float pOffset, float pLerpTimer);
    bool IsShaking() const { return m_fTampOffset >= 0; }

    /// Of this frame, in the world's axes.
    Vec3 m_vOffset;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;

    bool IsCharacterDown() const;
    void Swing(Quat cameraRotation, float speed);
    void MoveObject(float speed);

    Ref<SceneObject> controlTransform;
    Ref<CharController> m_charcontrol;
    bool isUI = false, m_needUpdatePos = false;

    Vec3 m_axis = Vec3::right;
    /// The swing's size, its side (1 or -1), and how much of it is over.
    float m_fTampOffset = 0, m_fAlterNag = 1, m_fLerpTimer = 0;
    /// Its two ends, in the camera's axes.
    Vec3 vLastPos, vTargetPos;
    /// Local places: where the object belongs, and where it was put; nothing while it is at rest.
    Vec3 oriPos;
    std::optional<Vec3> m_shakenPos;
};
