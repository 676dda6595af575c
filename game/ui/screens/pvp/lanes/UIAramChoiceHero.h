#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Hero;

/// A place in the team that a lane battle is searched for.
class UIAramChoiceHero : public Component {
public:
    /// Without a hero it invites a choice.
    void SetHero(const Ref<Hero>& hero, bool isMercenary);

    Ref<SceneObject> choice_UI, hero_UI, Portrait;
    Ref<Label> _hero_Level, _hero_Power, _hero_Name;
    Ref<Sprite> _hero_Star, _hero_AttrIcon;

private:
    static const Type description;

    Ref<SceneObject> ui;
};
