#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIWindow;

/// The part of the window manager that cuts effects and models off at a panel's edges, as widgets are.
class ClippedEffects {
public:
    /// Converts what lies below `panel` a moment from now; with `isWindow`, a moment after the window has opened.
    /// `targetPanel` gives the edges in its place. Call it again for effects that come later.
    static void SetSoftClipSfx(const Ref<Panel>& panel, const Ref<CUIWindow>& window = nullptr, bool isWindow = false,
                               const Ref<Panel>& targetPanel = nullptr);
};
