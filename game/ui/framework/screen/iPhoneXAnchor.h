#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Gives the `EdgeAnchors` on its object other offsets on a screen of 2:1 or wider, whose ends may be cut off.
class iPhoneXAnchor : public Component {
public:
    int Left = 0, Right = 0, Bottom = 0, Top = 0;

private:
    static const Type description;

    void whenCreated() override;
};
