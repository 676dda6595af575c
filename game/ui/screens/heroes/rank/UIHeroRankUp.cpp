#include "game/ui/screens/heroes/rank/UIHeroRankUp.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/heroes/Hero.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/HeroViews.h"

DESCRIBE(UIHeroRankUp, OldHero, NewHero, HP, MP, Power, SkillTip)

namespace {

void ShowRankPortrait(const SceneObject& portrait, const Hero& hero) {
    HeroViews::ShowHead(*portrait.find("Icon")->get<Picture>(), hero.SkinID());
    portrait.find("Frame")->get<Sprite>()->setSprite(Hero::GetHeroStarTextureName(hero.m_iStar));
    portrait.find("Name")->get<Label>()->setText(hero.ColorName());
}

} // namespace

void UIHeroRankUp::Init(Hero& before, Hero& after, const Action& onGone) {
    ShowRankPortrait(*OldHero, before);
    ShowRankPortrait(*NewHero, after);
    const AttributePoints from = before.SheetPoints(), to = after.SheetPoints();
    HeroViews::ShowGain(*HP, from[ItemAttribute::HP], to[ItemAttribute::HP]);
    HeroViews::ShowGain(*MP, from[ItemAttribute::MP], to[ItemAttribute::MP]);
    HeroViews::ShowGain(*Power, before.Power(), after.Power());
    SkillTip->setText(FillText("UI80088", {{"%level", after.MaxSkillLevel()}}));
    SkillTip->setColor(after.Color());
    TheWindows().ShowForce(before.Power(), after.Power());
    if (onGone) onDestroy += onGone;
}
