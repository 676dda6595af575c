#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;
class ItemSlot;
class UIEnchanceAdd;

/// The workshop's page that rolls new enchantments. A roll is paid for and waits beside the present ones, until the
/// player takes it, pays for another, or leaves.
class EnchantingPage : public Component {
public:
    /// Forgets a roll that waits.
    static void DropRoll();

    void SetEnchantingData();
    void UseEnchanting();
    /// These two ask first: to keep the present ones and roll again, or to take the roll.
    void KeepEnchanting();
    void ChangeEnchanting();
    /// Opens the table of what a roll can bring.
    void EnchantingF1();

    Ref<Label> enchantingNowAbilityLabel, enchantingAfterAbilityLabel, enchantingAmountLabelA;
    List<Ref<ItemSlot>> Materials;
    Ref<Button> useEnchantingBtn, keepEnchantingBtn, changeEnchantingBtn, enchantingF1Btn;

    /// Its window, which sets it.
    Ref<UIEnchanceAdd> Workshop;

private:
    static const Type description;

    void whenCreated() override;
    void update() override;

    /// The coins first, then the materials.
    List<Ref<Item>> RollPrice() const;
    void OnRolled();
    void TakeRoll();
    void OnRollTaken();

    float discount = 1; ///< what the page's prices are multiplied by
};
