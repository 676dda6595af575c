#pragma once
#include "game/ui/framework/CUIWindow.h"

/// A window whose tabs each load a page below it. A page is a window too, but not on the stack: it lives and dies in
/// this one.
class CUITabWindow : public CUIWindow {
public:
    /// Shows the first page that may be shown.
    void Initialize() override;
    /// The page on show is what there is to refresh.
    void RefreshUI() override;

    /// Answers the new page; nothing when the tab is refused or on show already, or its template is missing. A store
    /// page shows its goods, also when it was on its VIP view.
    Ref<SceneObject> ShowSubWindow(int index, bool showVIP = false);
    /// Turns a store page to its VIP view.
    void ShowVIP(const Ref<SceneObject>& page);
    void InitButton(int index);
    /// Shows the tabs that may be shown, and hides the others.
    void RefreshButtonState();

    virtual bool CanShowSubWindow(int /*index*/) { return true; }
    /// A tab that may not be shown was asked for.
    virtual void SubWindowError(int /*index*/) {}

    /// The page's template and the button of each tab.
    List<std::string> m_UIName;
    List<Ref<Button>> m_Buttons;
    /// The sprites of the selected tab, and of the others.
    std::string m_sEnableSprite, m_sDisableSprite;

    /// The page on show.
    Ref<CUIWindow> m_uiWindow;

private:
    static const Type description;

    void MarkTab(int selected);
};
