#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class SpringBones;
}

/// Spares the crowded town the swinging capes and hair of everybody but the player's own hero.
class DynamicBoneControl : public Component {
public:
    /// Those of the model's active objects, as of the first call.
    const engine::List<Ref<SpringBones>>& List();

    /// Without it the model keeps them everywhere.
    bool ToggleAll = false;

private:
    static const Type description;

    void whenStarted() override;

    std::optional<engine::List<Ref<SpringBones>>> list;
};
