#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class ClipEvent;
}

/// Passes the hit events of the clips on its object to whoever has asked for them.
class EngageFlyItemAttack : public Component {
public:
    using FnAttackPoint = Callback<void(const ClipEvent&)>;

    void OnEventAttackPoint(const ClipEvent& event);

    FnAttackPoint AttackPoint;

private:
    static const Type description;
};
