#pragma once
#include "game/foundation/Engine.h"

/// On the top of a scene's interface: keeps it at the design height, also when a desktop window changes its shape.
/// It also tells the player of any link that the device couldn't open.
class CUIRoot : public Component {
private:
    static const Type description;

    void whenCreated() override;
    void update() override;
};
