#include "game/ui/screens/quests/PageButton.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(PageButton, m_btn, m_label, Notify, spriteON, spriteOFF)

void PageButton::Show(const Page& page) {
    m_label->setText(page.title);
    m_btn->setNormalSprite(page.isSelected ? spriteON : spriteOFF);
    m_btn->onClick.set(page.isSelected ? Action() : page.onChosen);
    Notify->setActive(page.hasNews);
}
