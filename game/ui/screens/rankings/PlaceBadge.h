#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// A place in a ranking: a medal for the first three, and else its number.
class PlaceBadge : public Component {
public:
    /// 0, for somebody who has no place, shows a dash.
    void Show(int place);

    Ref<Sprite> Medal;
    Ref<Label> Number;

private:
    static const Type description;
};
