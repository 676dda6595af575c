#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// A scene's back button. The window manager shows it with the windows that were opened with `eBack`.
class UIBackButton : public Component {
public:
    /// Takes the place of going back.
    Action onClick;

private:
    static const Type description;

    void whenStarted() override;
    void OnClick();
};

/// Marks the button that leaves a scene.
class ExitButton : public Component {
    static const Type description;
};
