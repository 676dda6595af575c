#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/time/DateTime.h"

class Item;
class ItemSlot;

/// The left half of the bag, which describes the chosen item. It only shows; the buttons below it are the window's.
class BagDetailPane : public Component {
public:
    enum class Depth {
        plain,
        equipment, ///< also a piece's lock, wearer, enchantments and suit
        onHero,    ///< the same, but in place of the wearer how much of the suit it has on
    };

    /// No item empties it.
    void Show(const Ref<Item>& item, Depth depth);
    /// The time until that moment in its largest unit; empty when it has passed.
    static std::string SetTimer(DateTime delTime);

    Ref<ItemSlot> leftItemSlot;
    Ref<Label> ItemName, ItemNumber, ItemLevel, ItemSellPrice;
    Ref<Picture> belongHeroTexture;
    /// Shown in place of everything else while there is no item.
    Ref<SceneObject> NoItem, Content;

    // These stand below one another in the scroll view, and are switched off while they have nothing to say.
    Ref<ScrollView> Notes;
    Ref<Label> itemTime, ItemCombineNumber, ItemAttr, Lb_Describe, enchantingTitleLabel, enchantingDataLabel;
    Ref<Label> suitNameLabel, suitDetailLabel, suitDetailNotHaveLabel, Lb_Describe2;
    List<Ref<ItemSlot>> suitMemberSlot;

private:
    static const Type description;

    struct SuitWorn {
        int members = 0, goldMembers = 0;
    };

    void ShowHead(const Ref<Item>& item, Depth depth);
    void ShowNotes(const Item& item);
    void ShowEnchantments(const Item& item, Depth depth);
    SuitWorn ShowSuitMembers(const Item& item, Depth depth);
    void ShowSuitBonuses(const Item& item, Depth depth, SuitWorn worn);
};
