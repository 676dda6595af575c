#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The button that opens the choice of a soul to ask for, in the hall, the market and the chat. While the player has
/// to wait, it is off and counts down.
class SoulAskButton : public Component {
public:
    /// Gets the guild's open requests, with the player's new one.
    Event<void(const ValueList& requests)> onAsked;
    /// The wait has ended while it was on show, and with it the player's request.
    Event<void()> onWaitOver;
    /// The price must be fetched.
    bool beggingcost = true;

    Ref<Button> _main_Btn;
    Ref<Label> Caption;
    Ref<SceneObject> _noty;

private:
    static const Type description;

    void whenCreated() override;
    void update() override;
    void OpenPicker();

    int m_shownSeconds = -1;
};
