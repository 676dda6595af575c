#pragma once
#include "game/ui/screens/relic/runes/RunePopUp.h"

class ItemSlot;
class RuneList;

/// A rune with its attributes, or a note while there is none.
class UIBlock_Rune : public Component {
public:
    /// With `compare`, each attribute is followed by how far it is above or below that rune's.
    void SetItem(const Ref<Item>& item, const Ref<Item>& compare = nullptr);

    Ref<SceneObject> broad, m_LbOther;
    Ref<ItemSlot> m_MainItem;
    Ref<Label> m_LbItemName, m_LbItemAttr;

private:
    static const Type description;
};

/// One slot of a relic: the rune in it, which can be taken out, and those of the bag that could take its place.
class UIRuneOnRune : public RunePopUp {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRuneOnRune";

    void Initialize() override;
    /// No item for an empty slot.
    void SetLeftTop(const Ref<Item>& item);
    void MakeRightBorder(int slot, const Relic& relic);
    void OnSwitch();

    /// The fitted rune, and the chosen one.
    Ref<UIBlock_Rune> m_LeftTop, m_LeftDown;
    Ref<RuneList> RightScroll;
    Ref<Button> Btn_TakeOut, Btn_Cencel, Btn_Switch;

private:
    static const Type description;
};
