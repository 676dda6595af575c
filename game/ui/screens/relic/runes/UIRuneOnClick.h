#pragma once
#include "game/ui/screens/relic/runes/RunePopUp.h"

class RelicSlot;

/// What the button of a rune's details does.
enum class RuneType { UnEquip, Combine };

/// A rune's details, with a button that combines copies of it, or that takes it out of a slot.
class UIRuneOnClick : public RunePopUp {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRuneOnClick";

    /// Position and slot go with `UnEquip`, for which the slot may be empty.
    void SetItem(const Ref<Item>& item, RuneType mode, int position = -1, int slot = -1);

    Ref<RelicSlot> m_MainSlot;
    Ref<Label> ItemName, data, Amount, Lb_Hint, Lb_OnClick;
    Ref<Button> Btn_OnClick;

private:
    static const Type description;

    void OfferCombine(const Ref<Item>& rune);
};
