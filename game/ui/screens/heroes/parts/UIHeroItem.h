#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIHint;
class Hero;
class Item;
class UIEquipment;

/// A row of the `UIHeroPartList`: a piece, how it compares with the one that is worn, and the button that puts it on.
class UIHeroItem : public Component {
public:
    enum class State {
        Normal,
        Recommend, ///< a piece that the player doesn't have; its button tells more
        Equiped
    };

    /// The pieces are shown at the slot's `enhanceLevel`. `onFinished` runs when the piece has been put on.
    void Init(const Ref<Hero>& hero, const Ref<Item>& worn, const Ref<Item>& item, int part, int enhanceLevel,
              State state, const Callback<void(const Ref<Item>&)>& onClick, const Action& onFinished);

    Ref<SceneObject> ItemContent, ItemPower, Equiped;
    /// Attack, defence and healing.
    List<Ref<SceneObject>> ItemKinds;
    Ref<UIEquipment> ItemIcon;
    Ref<Label> ItemName, ButtonText, EquipLevelLower;
    Ref<Button> EquipButton;
    Ref<CUIHint> Hint;

private:
    static const Type description;

    void ShowPowers(State state);
    void ShowButton(State state);
    void Equip();

    Ref<Hero> m_hero;
    Ref<Item> m_worn, m_item;
    int m_part = 0;
    Action m_onFinished;
};
