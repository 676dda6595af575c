#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// What stands for an area on the map and in the overview: its name, its lock, and the button that opens it.
class WarProvince : public Component {
public:
    static std::string NameOf(int area);

    /// `onChanged` runs when the area's window closes after something in it has changed hands.
    void Init(int area, const Action& onChanged);

    Ref<Button> areaButton;
    Ref<Label> areaName, areaOpenLabel;
    Ref<SceneObject> Lock;

private:
    static const Type description;
};
