#include "game/ui/screens/heroes/detail/UIHeroDataDetail.h"

#include "engine/widgets/Widgets.h"
#include "engine/widgets/layout/TableLayout.h"

DESCRIBE(UIHeroDataDetail, DetailScrollPanel, Sections, DetailIntroduction, DetailAbility, DetailAttr, AttrTitle,
         ShowPanel, HidePanel)

void UIHeroDataDetail::Init(std::string_view intro, std::string_view ability, std::string_view attr, int depth) {
    DetailScrollPanel->setDepth(depth);
    DetailIntroduction->setText(intro);
    DetailAbility->setText(ability);
    SetAttr(attr);
    Resize();
    DetailScrollPanel->object().get<ScrollView>()->scrollToStart();
}

void UIHeroDataDetail::SetAttr(std::string_view attr) {
    AttrTitle->setActive(!attr.empty());
    DetailAttr->setText(attr);
}

void UIHeroDataDetail::Resize() { Sections->arrange(); }

void UIHeroDataDetail::ShowPanel() { DetailScrollPanel->object().setActive(true); }

void UIHeroDataDetail::HidePanel() { DetailScrollPanel->object().setActive(false); }
