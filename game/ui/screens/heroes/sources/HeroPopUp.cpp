#include "game/ui/screens/heroes/sources/HeroPopUp.h"

DESCRIBE(HeroPopUp)

void HeroPopUp::Show() {
    CUIWindow::Show();
    if (m_Parent) m_Parent->Show();
}

void HeroPopUp::Hide() {
    CUIWindow::Hide();
    if (m_Parent) m_Parent->Hide();
}
