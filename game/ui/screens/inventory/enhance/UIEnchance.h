#pragma once
#include "game/ui/framework/CUIWindow.h"

class Hero;
class Item;
class UIEquipment;
class UIHeroIcon;
class UIWrapContent;

/// The smith's counter, another way into the workshop: the player picks a hero and one of its pieces, and reads what
/// the next enhance level brings. The smith comments on each step.
class UIEnchance : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIEnchance";

    void Initialize() override;
    bool OnUndo() override;
    void Refresh();

    void SelectHeroIcon(int index);
    void Talk(const std::string& key);
    /// Nothing while none is chosen.
    Ref<Hero> SelectHero() const { return m_HeroList.valueOr(m_iSelectIndex); }
    Ref<Item> SelectItem() const;

    Ref<SceneObject> m_TalkSprite, ItemInformation, NoSelectLabel;
    Ref<Label> m_TalkContent, HeroName, EquipmentName, EquipmentPlus, EquipmentRate, EquipmentAttr;
    Ref<UIWrapContent> m_Wrap;
    /// In the order of a hero's slots.
    List<Ref<UIEquipment>> Equipments;
    Ref<Button> SelectMaterial;

private:
    static const Type description;

    void ListHeroes();
    void SetHeroIcon(int index, UIHeroIcon& icon);
    void SetEquipmentIcon(int slot, const Ref<Hero>& hero);
    void OnSlot(int slot);
    void ShowEquipment(const Ref<Item>& item);
    void OpenWorkshop();

    List<Ref<Hero>> m_HeroList;
    int m_iSelectIndex = -1, EquipmentSlot = -1;
};
