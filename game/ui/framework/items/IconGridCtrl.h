#pragma once
#include "game/foundation/Engine.h"

class HeadIcon;

/// A row of four heads.
class IconGridCtrl : public Component {
public:
    Ref<HeadIcon> Icon1, Icon2, Icon3, Icon4;

private:
    static const Type description;
};
