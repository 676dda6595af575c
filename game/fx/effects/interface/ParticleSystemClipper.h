#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

namespace engine {
class Shader;
}

/// Keeps the particles below its object inside a scrolling panel.
class ParticleSystemClipper : public Component {
public:
    static constexpr std::string_view ShaderName = "Morvane/Particles Additive Area Clip";

    /// Cuts them off where the panel's edges are now.
    void Clip();
    /// Left, bottom, right and top, in the world.
    Vec4 CalcClipArea() const;

    Ref<Panel> m_targetPanel;
    /// One that clips by the property "_Area"; that of `ShaderName` unless it is given.
    Ref<Shader> m_shader;

private:
    static const Type description;
};
