#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class InterfaceElement;
}

/// Put it on a sheet that opens within a window: while the sheet is there, the rest of the window is out of sight, as a
/// covered window is.
class Foreground : public Component {
private:
    static const Type description;

    void whenEnabled() override;
    void whenDisabled() override;

    void HideOthers(const SceneObject& above);

    List<Ref<InterfaceElement>> m_hidden;
    List<float> m_alphas; ///< as they were
};
