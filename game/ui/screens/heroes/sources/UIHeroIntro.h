#pragma once
#include "game/ui/framework/CUIWindow.h"

class Hero;
class UIHeroApproach;
class UIHeroDataCard;
namespace engine {
class Atlas;
}

/// Introduces a hero whom the player may not own: what it is good at, its skills, and where it is found.
class UIHeroIntro : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroIntro";

    void Init(const Ref<Hero>& hero);
    /// Its tip shows while its button is held.
    void SetSkillIcon(int slot, const Ref<Atlas>& atlas, int skillID);
    void Initialize() override;

    Ref<UIHeroDataCard> HeroCardUI;
    Ref<UIHeroApproach> HeroApproach;
    List<Ref<Sprite>> AttrStars, SkillIcons;
    List<Ref<Button>> SkillButtons;
    Ref<Panel> SkillTipPanel;
    List<Ref<Label>> SkillTips;
    Ref<Label> AbilityText;

private:
    static const Type description;

    void ShowRatings(int heroID);
    void ShowSkills(Hero& hero);
    void ShowAbilities(int heroID);
};
