#pragma once
#include "game/ui/screens/menu/topbar/BalanceBar.h"

/// The top bar of a scene other than the lobby, which has its own. It starts hidden; the window manager shows it with
/// the windows that want it.
class UITopFrame : public BalanceBar {
    static const Type description;

    void whenStarted() override;
    void Show(bool show, int depth);
};
