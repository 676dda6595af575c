#pragma once
#include "game/ui/framework/CUIWindow.h"

class Hero;
class UIHeroIcon;

/// Presents a hero's new star: its attributes before and after, and how they now grow with each level.
class UIHeroStarUp : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroStarUp";

    /// The hero has its new star already. `onFinished` runs when the pop-up closes.
    void Init(const Ref<Hero>& hero, const Action& onFinished);

    Ref<UIHeroIcon> OldHero, NewHero;
    /// Each has the labels "Old", "New" and "Rate".
    Ref<SceneObject> Str, Int, Agi, Vit;

private:
    static const Type description;
};
