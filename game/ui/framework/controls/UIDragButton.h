#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// An on/off switch that is drawn as a slider: drag it, or tap its thumb. The kit's `Switch` is one.
class UIDragButton : public Component {
public:
    /// Shows `value` without telling anybody.
    void init();
    void setOn() { Switch(true); }
    void setOff() { Switch(false); }
    /// Takes the side that the slider is nearer to.
    void setValue();
    void setButton() { Switch(!value); }

    bool value = false;
    Action OnValueChange;

private:
    static const Type description;

    void whenStarted() override;
    void Switch(bool on);
};
