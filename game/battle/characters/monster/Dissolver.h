#pragma once
#include "game/foundation/Engine.h"

class Renderable;
namespace engine {
class Material;
}

/// Burns a dead monster's body away. It dresses the body in copies of its materials that can dissolve, and keeps them
/// for the body's next death in the same look.
class Dissolver : public Object {
public:
    /// The share of the body that goes in a second.
    static constexpr float m_fDestruktionSpeed = 0.5f;

    /// `dead` lends its shader and its pattern. Without it nothing shows, but the time passes all the same.
    void Begin(const Renderable& body, const Ref<Material>& dead);
    /// True in the one step in which the last of the body goes.
    bool Advance(float seconds);
    void Reset();
    void SetAmount(float amount);
    bool IsRunning() const { return isRunning; }

private:
    /// For each skin.
    List<List<Ref<Material>>> dissolvers;
    std::string copiedLook;
    float progress = 0;
    bool isRunning = false;
};
