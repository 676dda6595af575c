#include "game/ui/screens/heroes/detail/UIHeroStarUp.h"

#include "engine/widgets/Widgets.h"
#include "game/model/heroes/Hero.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"

DESCRIBE(UIHeroStarUp, OldHero, NewHero, Str, Int, Agi, Vit)

namespace {

void ShowStarGain(const SceneObject& line, int before, int after, float perLevel) {
    HeroViews::ShowGain(line, before, after);
    line.find("Rate")->get<Label>()->setText(concat('(', AttributeNumberText(perLevel), ')'));
}

} // namespace

void UIHeroStarUp::Init(const Ref<Hero>& hero, const Action& onFinished) {
    const Ref<Hero> before = make<Hero>(*hero);
    before->StarUp(hero->m_iStar - 1);
    before->RefreshPower();
    OldHero->Init(before, {}, UIHeroIcon::Type::eNormal);
    NewHero->Init(hero, {}, UIHeroIcon::Type::eNormal);

    const HeroStarGrow& growth = hero->m_HeroStarGrow;
    ShowStarGain(*Str, before->OriSTR(), hero->OriSTR(), growth.m_fStrUp);
    ShowStarGain(*Int, before->OriINT(), hero->OriINT(), growth.m_fIntUp);
    ShowStarGain(*Agi, before->OriAGI(), hero->OriAGI(), growth.m_fAgiUp);
    ShowStarGain(*Vit, before->OriVIT(), hero->OriVIT(), growth.m_fVitUp);
    TheWindows().ShowHeroForce(before->Power(), hero->m_iHeroID);
    if (onFinished) onClose += onFinished;
}
