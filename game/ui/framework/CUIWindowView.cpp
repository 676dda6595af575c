/*
 * Fills a sideways row of feature buttons and brings the tutorial's next target into view.
 * Initialize hides the absent buttons, wires the others and collects their guides, then sets the
 * locks, arranges the grid and springs to the target. Screens decide through IsButtonActive and
 * IsButtonOpen; the latter is asked again at each tap, so a fresh unlock needs no new wiring.
 */
#include "game/ui/framework/CUIWindowView.h"

#include "engine/widgets/Widgets.h"
#include "game/model/quests/NewGuide.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(CUIWindowView, m_Scroll, m_Grid, NewGuideType, NewGuideParam, ("optional"), m_Spring, ("private"),
         m_NewGuideButton, m_ScrollPos, m_bResetPosition)

void CUIWindowView::Initialize() {
    m_ScrollPos = m_Scroll->object().localPosition();
    m_NewGuideButton.clear();
    const List<std::string> targets = NewGuide::Instance()->GetTypeTargetValue(NewGuideType, NewGuideParam);

    const List<Ref<SceneObject>> buttons = m_Grid->object().children();
    int targetPosition = -1;
    // The index counts all children, the position only the active ones, as hidden buttons take no
    // cell. If button 1 of three is hidden, button 2 has position 1, and that is what
    // SpringWindow_ needs.
    for (int index = 0, position = 0; index < buttons.size(); ++index) {
        if (!IsButtonActive(index)) {
            buttons[index]->setActive(false);
            continue;
        }
        SetButton(index, *buttons[index]);
        if (const Ref<NewGuideButton> guide = buttons[index]->get<NewGuideButton>()) {
            if (!IsNewGuideButton(index)) guide->CancelAutoEvent();
            if (targets.contains(guide->m_sValue)) targetPosition = position;
            m_NewGuideButton[index] = guide;
        }
        ++position;
    }
    RefreshLocks();
    onShow += {this, &CUIWindowView::RefreshLocks};
    m_Grid->arrange();
    SpringWindow_(targetPosition);
}

void CUIWindowView::SetButton(int index, SceneObject& button) {
    button.get<Button>()->onClick +=
        {this, [this, index] { IsButtonOpen(index) ? ButtonEvent(index) : ButtonError(index); }};
}

void CUIWindowView::RefreshLocks() {
    const List<Ref<SceneObject>> buttons = m_Grid->object().children();
    for (int index = 0; index < buttons.size(); ++index)
        if (const Ref<SceneObject> lock = buttons[index]->findDescendant("notopen"))
            lock->setActive(!IsButtonOpen(index));
}

int CUIWindowView::ActiveCount_() {
    int count = 0;
    for (int index = 0; index < m_Grid->object().children().size(); ++index) count += IsButtonActive(index);
    return count;
}

void CUIWindowView::SpringWindow_(int index) {
    if (index == -1 || !m_Spring) return;
    const float cellWidth = m_Grid->cell.x;
    // With 8 active buttons, cells 200 wide and a panel of 1000, 5 fit and the last start is 3. A
    // target at position 5 then moves the row by 600, not 1000. When all of them fit, the maximum
    // keeps the start at 0.
    const int lastStart = std::max(ActiveCount_() - truncateToInt(m_Scroll->panel()->width() / cellWidth), 0);
    m_Spring->target = m_ScrollPos - Vec3{std::min(lastStart, index) * cellWidth, 0, 0};
    m_Spring->setEnabled(true);
}
