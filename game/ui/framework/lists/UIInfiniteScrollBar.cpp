/*
 * Computes the bar's position and size from the wrap content's index range times its row size, and
 * from how far the view has moved since the remembered start. Frames recheck whether the bar is
 * needed, and redraw it only after a movement.
 */
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"

#include "engine/widgets/Widgets.h"
#include "engine/widgets/controls/ScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"

DESCRIBE(UIInfiniteScrollBar, AutoBuffer, fMoreItemBuffer, ("optional"), m_uiScroll, m_uiWrap, ("private"),
         m_uiScrollBar, m_ScrollPos, m_fLastPos)

void UIInfiniteScrollBar::whenCreated() {
    m_uiScrollBar = object().get<ScrollBar>();
    Reposition();
}

void UIInfiniteScrollBar::Reposition() {
    if (m_uiScroll) m_ScrollPos = m_uiScroll->object().localPosition();
    Reset();
}

float UIInfiniteScrollBar::Buffer() const {
    if (!AutoBuffer) return fMoreItemBuffer;
    const float viewLength = Along(withZ(m_uiScroll->panel()->clipRegion().size()));
    // Eight rows of 100 in a view of 600 leave 8 - 6 = 2.
    return m_uiWrap->object().children().size() - viewLength / m_uiWrap->itemSize;
}

int UIInfiniteScrollBar::Total() const { return m_uiWrap->maxIndex - m_uiWrap->minIndex + 1; }

float UIInfiniteScrollBar::Along(Vec3 position) const {
    return m_uiScroll->movesHorizontally() ? position.x : position.y;
}

bool UIInfiniteScrollBar::ShowIfNeeded() {
    if (!m_uiScrollBar || !m_uiScroll || !m_uiWrap || m_uiScroll->movement == ScrollMovement::free) return false;
    const int spareRows = m_uiScroll->movesHorizontally() ? truncateToInt(Buffer() + 0.9f) : Buffer() == 0;
    const bool isNeeded = Total() >= 1 && Total() > m_uiWrap->object().children().size() - spareRows;
    // Only the alpha changes, so `update` can show the bar again later.
    m_uiScrollBar->setAlpha(isNeeded ? 1 : 0);
    return isNeeded;
}

void UIInfiniteScrollBar::update() {
    // The check comes first because it also rules out a missing view, which `Along` needs.
    if (ShowIfNeeded() && Along(m_uiScroll->object().localPosition()) != m_fLastPos) Reset();
}

void UIInfiniteScrollBar::Reset() {
    if (!ShowIfNeeded()) return;
    m_fLastPos = Along(m_uiScroll->object().localPosition());
    // A horizontal view moves towards negative x as the list advances, so the sign is turned.
    const float passed = (m_fLastPos - Along(m_ScrollPos)) * (m_uiScroll->movesHorizontally() ? -1 : 1);
    const float length = static_cast<float>(Total()) * m_uiWrap->itemSize;
    const float visible = (m_uiWrap->object().children().size() - Buffer()) * m_uiWrap->itemSize;
    // Twenty rows of 100 with 600 visible give a range of 1400; 700 passed is half. Pulled 100
    // before the start, the bar shrinks from 600 / 2000 to 500 / 2000.
    const float range = length - visible, overshoot = std::max({-passed, passed - range, 0.f});
    m_uiScrollBar->showPosition(shareOf(0, range, passed), clamp01((visible - overshoot) / length));
}
