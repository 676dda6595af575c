#include "game/ui/screens/heroes/list/HeroRowWindow.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"

DESCRIBE(HeroRowWindow, m_Scroll, m_Wrap, m_ScrollBar, m_Classification, m_EmptyNote, ("private"), m_ShowType,
         m_SelectClassification, m_ScrollPos, m_isGliding)

void HeroRowWindow::Initialize() {
    for (int i = 0; i < m_Classification.size(); ++i) SetClassificationButton(m_Classification[i], HeroType(i));
    ResetHeroList(HeroType::eAll);
}

void HeroRowWindow::SetClassificationButton(const Ref<Button>& button, HeroType type) {
    button->onClick += {this, [this, button, type] {
                            if (m_isGliding || button == m_SelectClassification) return;
                            m_SelectClassification = button;
                            ResetClassificationButtons();
                            Reset(type);
                        }};
}

void HeroRowWindow::ResetClassificationButtons() {
    MarkChosenTab(m_Classification, m_Classification.indexOf(m_SelectClassification));
}

void HeroRowWindow::Reset(HeroType type) {
    if (!m_isGliding) run(GlideBack(type));
}

// A finger may stop the spring on its way, so this waits for it to rest rather than to arrive.
Routine HeroRowWindow::GlideBack(HeroType type) {
    constexpr float strength = 100;
    m_isGliding = true;
    const Ref<SpringMover> spring = SpringMover::send(m_Scroll->object(), m_ScrollPos, strength);
    while (spring->isEnabled()) co_await nextFrame();
    while (IsHidden()) co_await nextFrame(); // new cards would show through what lies above
    m_isGliding = false;
    ResetHeroList(type);
}

void HeroRowWindow::ResetHeroList(HeroType type) {
    m_ShowType = type;
    GatherHeroes();
    ShowHeroList();
}

void HeroRowWindow::ShowHeroList() {
    const int count = CardCount();
    m_Wrap->ShowEntries(count, {this, &HeroRowWindow::FillCard});
    m_Scroll->setEnabled(static_cast<float>(count * m_Wrap->itemSize) > m_Scroll->panel()->clipRegion().size().x);
    m_ScrollPos = m_Scroll->object().localPosition();
    m_ScrollBar->Reposition();
    m_EmptyNote->setActive(count == 0);
}

bool HeroRowWindow::PassesFilter(int heroID) const {
    return m_ShowType == HeroType::eAll ||
           TheTables().mHeroTable.GetValue(heroID, "HeroDataMainAttr", HeroType::eAll) == m_ShowType;
}
