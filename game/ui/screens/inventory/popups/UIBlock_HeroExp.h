#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Hero;
class UIHeroIcon;

/// A hero with its bar of experience, as a button in the list of those that can be given a potion.
class UIBlock_HeroExp : public Component {
public:
    void SetHero(const Ref<Hero>& hero);
    /// Draws the hero again, with the count of the potions rising above it.
    void ShowFed(int count);

    Ref<UIHeroIcon> HeroIcon;
    Ref<Label> HeroName;
    Ref<Sprite> ExpAmount;
    Ref<SceneObject> FedCount;
    Ref<Hero> TargetHero;

private:
    static const Type description;
};
