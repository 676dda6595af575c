#pragma once
#include "game/foundation/Engine.h"

class NPCController;

/// The banner that tells of a boss's fall. It goes by itself.
class BossFall : public Component {
public:
    static void Announce(NPCController& boss);

private:
    static const Type description;

    void update() override;
};
