#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;

/// What enchanting can give a piece of one slot and rank: the range of each attribute, and the skills that
/// combinations of enchantments grant.
class UIEnchantingF1 : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIEnchantingF1";

    /// `partNum` is a `Hero::PartType`.
    void Init(int partNum, const Item& itemNow);

    Ref<Label> leftLabel, rightLabel;

private:
    static const Type description;
};
