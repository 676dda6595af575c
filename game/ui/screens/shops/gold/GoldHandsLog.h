#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// A row of the gold hands' log: what one use has cost and brought.
class GoldHandsLog : public Component {
public:
    /// A factor `cri` below 2 isn't shown.
    void SetUI(int gem, int coin, int cri);

    Ref<Label> prefab_Gem, prefab_Coin, prefab_Cri;
    Ref<SceneObject> cri_Prefab;   ///< the mark of a critical use
    Ref<SceneObject> child_Prefab; ///< all that it shows

private:
    static const Type description;
};
