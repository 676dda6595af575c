#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/hud/controls/DPad.h"

/// The line of the pause dialog by which the player gives a controller a layout. It is there while a controller is
/// plugged in; once pressed, it asks for a button for each action in turn.
class HUDPadBinder : public Component {
public:
    Ref<Button> BindBtn;
    Ref<Label> Prompt;
    /// Covers the dialog meanwhile, so that the buttons being named don't work it.
    Ref<SceneObject> Question;

private:
    static const Type description;

    void whenCreated() override;
    void whenEnabled() override;
    void update() override;

    std::optional<DPad::PadButtonType> shownAction;
};
