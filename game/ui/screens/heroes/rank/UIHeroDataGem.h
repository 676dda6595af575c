#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Hero;
class Item;
class NewGuideButton;
class UIEquipment;
class UIHeroData;

/// The detail window's page of ranks: the six items that the hero's rank asks for, and the button that trades them and
/// some coins for the next. The items stay in the bag until then.
class UIHeroDataGem : public Component {
public:
    void Init(const Ref<UIHeroData>& window, const Ref<Hero>& hero, bool demo);
    void RefreshGem(const Ref<Hero>& hero);
    void RefreshRankUpButton();

    List<Ref<UIEquipment>> Equipments;
    Ref<Button> RankUpButton;
    Ref<Label> moneyLabel;
    Ref<SceneObject> RankUpButtonSFX, EquipRankUpSFX, money, allInfo, notMaxLabel, maxLabel;
    /// Shown while the hero is ready. A template may leave them out.
    Ref<SceneObject> EquipBackgroundIcon, EquipBackgroundCenter;

private:
    static const Type description;

    void SetEquipment(int index);
    void ShowUIHeroEquip(const Ref<Item>& item);
    void OnRankUp();
    void AddRankUpEffects();
    void EndRankUp(const Ref<Hero>& before);
    void DestroySFXObject();

    Ref<UIHeroData> MainUI;
    Ref<Hero> m_Hero;
    bool m_bDemo = false, CanRankUp = false;
    Ref<NewGuideButton> RankUpNewGuideButton;
    List<Ref<SceneObject>> DestroySFXList;
};
