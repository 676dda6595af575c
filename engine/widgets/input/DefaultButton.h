#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

/// Lets Enter click the touch area on its object, also from within a one-line text field. It does so only while a
/// finger could, so of several dialogs the front one is confirmed.
class DefaultButton : public Component {
private:
    static const Type description;

    void update() override;
};

} // namespace engine
