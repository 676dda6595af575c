#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Hero;
class Item;

enum class ItemSlotType {
    None,
    Info,  ///< without the amount
    Black, ///< empty
    Add,   ///< a plus sign
};

/// The cell in which every list shows an item: 88 units square, with its frame, amount and markers. It can be filled
/// again and again. A template may leave out any of its widgets.
///
///     ItemSlot::Create(parent)->SetItem(item, true);
///
/// It only shows: what the item is comes from the model, and a tap belongs to the list, but for the tip. A row of
/// rewards has `RowPool::ShowItems`, and a currency alone `CurrencySlot`.
class ItemSlot : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/ItemSlot";
    static Ref<ItemSlot> Create(const Ref<SceneObject>& parent);

    /// No item empties the cell. `isBigIcon` also frames currencies, and gives the item its big icon for good.
    /// `isNewEquip` shows a piece's lock, wearer and enhancement.
    void SetItem(const Ref<Item>& item, bool showTip = false, ItemSlotType type = ItemSlotType::None,
                 bool isBigIcon = false, bool isNewEquip = false);
    /// From now on holding it shows a tip, and tapping a piece of equipment its details; not during the tutorial.
    void SetTip();
    void ShowTip();
    void HideTip();

    void Gray(bool gray, bool isGrayOutside = false, bool isShowInformation = false);
    void Show();
    void Hide();
    /// The lock takes the amount's place.
    void RefreshLockSprite();
    void CloseEquipMark();
    /// Adds its item to the materials for that piece's rank-up or takes it out again, or tells why it can't.
    void ItemRankUpChoose(const Ref<Item>& rankUpItem);

    std::string resoursepath = "Texture/Icon/";
    /// Shows the amount as "needed/owned".
    bool isMaterial = false;
    Ref<Picture> ItemIcon;
    Ref<Sprite> Itemgrade, IsChip, S_LV, IsFetter, lockSprite, unLockSprite, enchantingSprite;
    Ref<Label> ItemAmount, ItemLevel, Plus, informationLb;
    Ref<SceneObject> belongHeroMark, chooseRankUp;
    /// The frame of the selected cell; its list switches it.
    Ref<SceneObject> chooseSprite;
    Ref<Button> btn_TreasureInfo;

    // What it shows
    Ref<Item> m_item;
    std::string ItemID;
    int tableID = 0, Amount = 0;
    bool IsChipItem = false;
    Ref<Hero> belongHero;

private:
    static const Type description;

    void update() override;
    void whenDisabled() override { HideTip(); }

    void ShowFace(std::string_view icon, std::string_view frame, std::string_view amount);
    void ShowItem(bool isBigIcon);
    void ShowEquipMarks(bool isNewEquip);
    void ShowMaterialCount();
    void OnPress();
    void OpenDetails();
    void OpenBoxContents();

    bool openTip = false; ///< it is held down
    bool gettip = false;
    float Nowtime = 0;
    Ref<SceneObject> wiondow; ///< the tip
};
