#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Covers the bands that content of a fixed size leaves of the screen with two bars.
class UIFullScreen : public Component {
public:
    /// The bars are hidden when the content leaves no band. Without this call the content counts as 1024 by 768.
    void Init(int contentWidth, int contentHeight);
    void SetDepth(int depth);
    /// The one on its object; added when missing.
    Ref<engine::Panel> Panel() const;

    /// Upright, 92 wide, and with their pivots on their outer edges: the left one first.
    List<Ref<Sprite>> m_Backgrounds;

private:
    static const Type description;

    void whenStarted() override;

    bool m_bInitialize = false;
};
