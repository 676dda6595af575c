#pragma once
#include "game/foundation/Engine.h"

class BscFrameData;
class CharController;
class GameSFX;

/// Makes the effect that carries it a projectile.
// Unfinished: its launch, flight and hits; this is what its templates set.
class ProjectileComponent : public Component {
public:
    void Init(const Ref<CharController>& owner, const Ref<BscFrameData>& event, const Ref<GameSFX>& effect);

    /// The part that flies.
    Ref<SceneObject> _pCenterTransform;
    /// The clip that moves that part, if one does.
    std::string AniName;
    /// The point on the ground from which a catch hangs, if it has one.
    Ref<SceneObject> TGP;
    /// It has ended.
    bool bDestroy = false;
    bool ShowAtkRange = false;

private:
    static const Type description;
};
