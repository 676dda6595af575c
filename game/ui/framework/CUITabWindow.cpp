/*
 * Runs a window whose tabs swap a single page in and out. Initialize wires the buttons, hides
 * refused tabs and opens the first allowed page; from then on a tap goes through ShowSubWindow,
 * which destroys the old page before it loads the next. m_uiWindow holds the page on show, and
 * RefreshUI is passed on to it.
 */
#include "game/ui/framework/CUITabWindow.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/framework/manager/WindowStack.h"

DESCRIBE(CUITabWindow, m_UIName, m_Buttons, m_sEnableSprite, m_sDisableSprite, ("private"), m_uiWindow)

void CUITabWindow::Initialize() {
    for (int i = 0; i < m_Buttons.size(); ++i) InitButton(i);
    RefreshButtonState();
    for (int i = 0; i < m_UIName.size(); ++i) {
        if (!CanShowSubWindow(i)) continue;
        ShowSubWindow(i);
        break;
    }
}

void CUITabWindow::RefreshUI() {
    if (m_uiWindow) m_uiWindow->RefreshUI();
}

void CUITabWindow::InitButton(int index) {
    m_Buttons[index]->onClick.set({this, [this, index] { ShowSubWindow(index); }});
}

void CUITabWindow::RefreshButtonState() {
    for (int i = 0; i < m_Buttons.size(); ++i) m_Buttons[i]->object().setActive(CanShowSubWindow(i));
}

Ref<SceneObject> CUITabWindow::ShowSubWindow(int index, bool showVIP) {
    if (!CanShowSubWindow(index)) {
        SubWindowError(index);
        return nullptr;
    }
    if (!m_UIName.hasIndex(index)) return nullptr;
    if (m_uiWindow && m_uiWindow->GetPath() == m_UIName[index]) {
        m_uiWindow->object().send(showVIP ? "ToVIPInfo" : "ToProducts");
        return nullptr;
    }

    // The field is emptied before the load, so after a missing template it holds nothing and the
    // same tab can be asked for again.
    if (const Ref<CUIWindow> old = std::exchange(m_uiWindow, nullptr)) old->object().destroy();
    MarkTab(index);
    const Ref<SceneObject> page = instantiate(WindowStack::LoadWindowTemplate(m_UIName[index]), &object());
    if (!page) return nullptr;
    page->setLayerOfTree(object().layer());
    m_uiWindow = page->get<CUIWindow>();
    // One above this window's own depth: in a window at depth 10 the page lies at 11. The path set
    // here is what the check for a repeated tab compares.
    m_uiWindow->Place(m_UIName[index], Depth + 1);
    m_uiWindow->Initialize();
    if (showVIP) ShowVIP(page);
    return page;
}

void CUITabWindow::ShowVIP(const Ref<SceneObject>& page) {
    if (page) page->send("ToVIPInfo");
}

void CUITabWindow::MarkTab(int selected) {
    for (int i = 0; i < m_Buttons.size(); ++i)
        if (const std::string& sprite = i == selected ? m_sEnableSprite : m_sDisableSprite; !sprite.empty())
            m_Buttons[i]->setNormalSprite(sprite);
}
