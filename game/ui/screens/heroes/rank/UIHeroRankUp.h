#pragma once
#include "game/ui/framework/CUIWindow.h"

class Hero;

/// Presents a hero's new rank: its health, mana and power before and after, and how far its skills can now go.
class UIHeroRankUp : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroRankUp";

    /// `onGone` runs when the pop-up has been destroyed.
    void Init(Hero& before, Hero& after, const Action& onGone);

    /// Each has the children "Icon", "Frame" and "Name".
    Ref<SceneObject> OldHero, NewHero;
    /// Each has the labels "Old" and "New".
    Ref<SceneObject> HP, MP, Power;
    Ref<Label> SkillTip;

private:
    static const Type description;
};
