#include "game/ui/screens/inventory/popups/UIBlock_HeroExp.h"

#include "engine/widgets/Widgets.h"
#include "game/model/heroes/Hero.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(UIBlock_HeroExp, HeroIcon, HeroName, ExpAmount, FedCount, ("private"), TargetHero)

void UIBlock_HeroExp::SetHero(const Ref<Hero>& hero) {
    TargetHero = hero;
    HeroIcon->Init(hero, {}, UIHeroIcon::Type::eNormal);
    // Touches belong to the whole block.
    HeroIcon->m_Button->touchArea()->setEnabled(false);
    HeroName->setText(hero->Name());
    const int levelExp = HeroViews::ExpToNextLevel(hero->m_iLevel);
    ExpAmount->setFill(levelExp > 0 ? static_cast<float>(hero->m_iEXP) / levelExp : 1);
    FedCount->setActive(false);
}

void UIBlock_HeroExp::ShowFed(int count) {
    SetHero(TargetHero);
    FedCount->getBelow<Label>()->setText(concat("+X", count));
    PlayTweens(*FedCount);
}
