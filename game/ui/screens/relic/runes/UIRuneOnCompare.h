#pragma once
#include "game/data/DataTypes.h"
#include "game/ui/screens/relic/runes/RunePopUp.h"

class RelicSlot;

/// A fitted rune beside another, with arrows where that one is better or worse, and a button that switches them.
class UIRuneOnCompare : public RunePopUp {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRuneOnCompare";

    /// No `left` for an empty slot.
    void SetItem(const Ref<Item>& left, const Ref<Item>& right, int position, int slot);

    Ref<RelicSlot> m_LeftSlot, m_RightSlot;
    Ref<Label> Left_ItemName, Left_data, Right_ItemName, Right_data;
    /// One for each of the right rune's first attributes.
    List<Ref<Sprite>> Sp_UpDown;
    Ref<Button> Btn_OnClick, Btn_Close2;

private:
    static const Type description;

    static void ShowSide(const Ref<Item>& rune, RelicSlot& cell, Label& name, Label& attributes);
    void ShowArrows(const AttributeMap& left, const AttributeMap& right);
};
