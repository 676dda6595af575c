#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/hud/controls/DPad.h"

/// The key cap on a button of the HUD. It names the key or the controller's button, whichever the player has used
/// last, and is gone on a touch screen.
class HUDKeyHint : public Component {
public:
    /// `Count` for none.
    DPad::PadButtonType action = DPad::PadButtonType::Count;
    /// For what is no action, such as the stick.
    std::string keyboardText, controllerText;
    Ref<Sprite> Cap;
    Ref<Label> Letters;

private:
    static const Type description;

    void update() override;
    std::string_view Caption() const;
};
