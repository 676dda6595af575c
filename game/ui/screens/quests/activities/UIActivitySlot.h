#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ActivityInfo;

/// An entry in the list of the activity window.
class UIActivitySlot : public Component {
public:
    void Init(const Ref<ActivityInfo>& entry, bool isChosen, const Action& onChosen);
    /// Says when it ends, or when it begins.
    void setTime();

    Ref<Picture> Icon;
    Ref<Label> Title, Time;
    Ref<Button> SlotBtn;

private:
    static const Type description;

    Ref<ActivityInfo> Info;
};
