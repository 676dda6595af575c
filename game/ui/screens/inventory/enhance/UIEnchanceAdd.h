#pragma once
#include "game/ui/framework/CUIWindow.h"

class EnchantingPage;
class EnhancingPage;
class Item;
class ItemRankUpPage;
class UIBackpackSetting;
class UIEquipment;

/// The workshop, where one piece is enhanced, enchanted or ranked up. Each craft is a page with a class of its own;
/// the window has the tabs, and the picture of the piece that all pages share.
class UIEnchanceAdd : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIEnchanceAdd";
    /// In the order of the tabs.
    enum class Page { enhancing, enchanting, rankUp };

    void Initialize() override;
    /// `item` is a copy that stands for one unit of the bag, or for what its `belongHero` wears; the crafts give it its
    /// new ids. `inventory` is the bag that opened the workshop, if one did: at the close it starts anew at
    /// `partNumRecord`.
    void Init(const Ref<Item>& item, const Ref<UIBackpackSetting>& inventory = nullptr, int partNumRecord = 0);
    /// Asks first while a roll of enchantments waits.
    bool OnUndo() override;

    /// Draws the piece and the open page.
    void Refresh();
    /// Shows a piece on the anvil: its own, or what that was earlier in a replay.
    void ShowPiece(const Ref<Item>& piece);
    /// Does nothing while a roll of enchantments waits.
    void OnChangePage(Page page);

    Ref<Item> itemNow;

    Ref<UIEquipment> m_EquipIcon;
    Ref<Label> m_ItemName;
    Ref<Button> enhancePageBtn, enchantingPageBtn, itemRankUpPageBtn;
    Ref<EnhancingPage> Enhancing;
    Ref<EnchantingPage> Enchanting;
    Ref<ItemRankUpPage> RankUp;

private:
    static const Type description;

    void OnItemRankUp();
    void OnClosing();

    Page m_Page = Page::enhancing;
    Ref<UIBackpackSetting> m_Inventory;
    int m_iPartNumRecord = 0;
};
