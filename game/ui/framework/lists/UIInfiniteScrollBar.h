#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class UIWrapContent;

/// Makes the scroll bar on its object show the place within the whole index range of a `UIWrapContent`, not within
/// the few rows that exist. The scroll view must not have that bar as its own.
class UIInfiniteScrollBar : public Component {
public:
    /// Takes the view's present position as the start of the list.
    void Reposition();
    /// Shows the place now; frames do it whenever the view has moved.
    void Reset();
    /// How many rows exist beyond what the view shows.
    float Buffer() const;

    Ref<ScrollView> m_uiScroll;
    Ref<UIWrapContent> m_uiWrap;
    /// Measures the buffer instead of taking `fMoreItemBuffer`.
    bool AutoBuffer = false;
    float fMoreItemBuffer = 0.5f;

private:
    static const Type description;

    void whenCreated() override;
    void whenStarted() override { Reset(); }
    void update() override;

    /// Shows or hides the bar, and says whether it is shown.
    bool ShowIfNeeded();
    int Total() const;
    float Along(Vec3 position) const;

    Ref<ScrollBar> m_uiScrollBar;
    Vec3 m_ScrollPos;
    float m_fLastPos = 0;
};
