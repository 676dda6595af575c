#include "game/ui/screens/heroes/sources/UIHeroIntro.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/cards/UIHeroDataCard.h"
#include "game/ui/screens/heroes/sources/UIHeroApproach.h"

DESCRIBE(UIHeroIntro, HeroCardUI, HeroApproach, AttrStars, SkillIcons, SkillButtons, SkillTipPanel, SkillTips,
         AbilityText)

const ScreenPlug heroIntroPlug(ScreenLinks::HeroIntro, [](SceneObject& window, const Ref<Hero>& hero) {
    window.get<UIHeroIntro>()->Init(hero);
});

void UIHeroIntro::Initialize() { SkillTipPanel->setDepth(Depth + 2); }

void UIHeroIntro::Init(const Ref<Hero>& hero) {
    HeroCardUI->Init(Depth + 1, {}, {}, false, false);
    HeroCardUI->m_bSkinHint = false;
    hero->GetOtherAddAttrbute(false); // so that the card tells what the account would add
    HeroCardUI->Refresh(*hero);

    const int itemID = TheTables().GetHeroItem.valueOr(hero->m_iHeroID, hero->m_HeroData.m_iSoulItemID);
    HeroApproach->Init(make<Item>(itemID), {this, &UIHeroIntro::Hide});
    ShowRatings(hero->m_iHeroID);
    ShowSkills(*hero);
    ShowAbilities(hero->m_iHeroID);
}

void UIHeroIntro::ShowRatings(int heroID) {
    for (int k = 0; k < AttrStars.size(); ++k)
        AttrStars[k]->setWidth(TheTables().mHeroAttrStarTable.GetValue(heroID, k, "HeroAttrStar", 1.f) *
                               AttrStars[k]->imageSize().x);
}

void UIHeroIntro::ShowSkills(Hero& hero) {
    const Ref<Atlas> atlas = HeroViews::AtlasOf(hero.m_iHeroID, "HeroDataSkillAtlas");
    const List<int> skillIDs = hero.GetSkillIDs();
    for (int slot = 0; slot < skillIDs.size(); ++slot) {
        SkillTips[slot]->object().setActive(false);
        HeroViews::SetTip(*SkillTips[slot], TheTables().GetHeroSkillTip(hero, slot + 1, skillIDs[slot], 1));
        SetSkillIcon(slot, atlas, skillIDs[slot]);
    }
}

void UIHeroIntro::SetSkillIcon(int slot, const Ref<Atlas>& atlas, int skillID) {
    if (SkillIcons.hasIndex(slot)) HeroViews::ShowSkillIcon(*SkillIcons[slot], atlas, skillID);
    if (!SkillButtons.hasIndex(slot)) return;
    SkillButtons[slot]->onPress.set({this, [this, slot] { SkillTips[slot]->object().setActive(true); }});
    SkillButtons[slot]->onRelease.set({this, [this, slot] { SkillTips[slot]->object().setActive(false); }});
}

// The label would break a line anywhere in a Chinese word, or within an ability of two English ones.
void UIHeroIntro::ShowAbilities(int heroID) {
    std::string text = Translations::text("UI80120");
    for (const std::string& word : HeroViews::AbilityWords(heroID)) {
        if (AbilityText->measureWrapped(text + word).y > AbilityText->measureWrapped(text).y) text += '\n';
        text += word + "  ";
    }
    AbilityText->setText(text);
}
