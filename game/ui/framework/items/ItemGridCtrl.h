#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ItemSlot;

/// A row of four item cells.
class ItemGridCtrl : public Component {
public:
    Ref<ItemSlot> Item0, Item1, Item2, Item3;
    Ref<Button> button0, button1, button2, button3;

private:
    static const Type description;
};
