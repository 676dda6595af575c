#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Formation;
class Hero;

/// A supporter's place on a formation's card.
class FormationSupporterView : public Component {
public:
    /// The power is shown for the player's own heroes.
    void Show(const Ref<Hero>& hero, const Formation& formation);

    Ref<Picture> Head;
    Ref<Label> Power;
    Ref<SceneObject> NoHero;

private:
    static const Type description;
};

/// The card of a formation: its type, its main hero as a portrait, and the two supporters.
class UIFormationPVPHero : public Component {
public:
    /// No formation, or one without a main hero, leaves the card empty.
    void Setting(const Ref<Formation>& formation);

    Ref<Sprite> _Main_Icon;
    Ref<Label> _Title, _Main_Level, _Main_Name, _Main_Power;
    List<Ref<FormationSupporterView>> Supporters;
    Ref<SceneObject> NoHero_UI, Hero_UI, Portrait;
    /// The draft marks the card that is filled next, and covers those of later turns.
    Ref<SceneObject> SelectBG, CantSelect;

private:
    static const Type description;

    Ref<SceneObject> ui; ///< the picture in `Portrait`
};
