#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Base of the pop-ups that may change the bag, and so tell their opener when the player leaves them.
class ItemPopUp : public CUIWindow {
public:
    bool OnUndo() override;

    /// Runs as it closes, whether anything has changed or not.
    Action callback;

protected:
    /// `OnUndo` as a handler.
    void Leave() { OnUndo(); }

private:
    static const Type description;
};
