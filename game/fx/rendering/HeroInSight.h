#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Material;
class SkinRenderer;
} // namespace engine

/// Lets the player's hero show through whatever stands before it, while the battle's camera follows it.
class HeroInSight : public Component {
public:
    Ref<Material> material;

private:
    static const Type description;

    void lateUpdate() override;
    void GiveAll(const Ref<Material>& covered);

    Ref<SceneObject> figure;
    List<Ref<SkinRenderer>> skins;
};
