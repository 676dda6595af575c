#pragma once
#include "game/data/DataTypes.h"
#include "game/ui/framework/CUIWindow.h"

class CUIHint;
class ItemSlot;
class Shop;
class ShopBlock;
class UIBlock_Shop;
class UIShopOnBuyItem;
class UIWrapContent;

/// The tab of one of the item shops.
class ShopTab : public Component {
public:
    int shopID = 0;
    Ref<CUIHint> Notify;

private:
    static const Type description;
};

/// The six item shops, a tab for each. A row is bought whole in `UIShopOnBuyItem`, and stays sold out until new goods
/// come: at the shop's times of day, which the window watches for, or when the player pays for them.
class UIShop : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Shop/UIShop";

    void Initialize() override;
    /// Shows that shop, whether it has opened or not.
    void Init(int shopID);
    /// What a tab does.
    void switchMenu(int shopID);
    bool OnUndo() override;
    void OnSubWindowDestroy() override;

    /// Shows the balance, and the prices that it covers.
    void ChangeMoney();
    /// Draws the shelf from its start.
    void MakeBroad();
    /// Leaves the lesson's shelf, which isn't the server's, behind: the player gets the shop's own goods.
    void ShopItemToData();
    void BuyItem(const ShopBlock& row);
    void PayToRefresh();
    /// The keeper says one of his lines.
    void MakeTalk();

    List<Ref<ShopTab>> Tabs;
    Ref<Label> Lb_ShopName, Lb_ShopTalk, Lb_NextRefreshTime;
    Ref<Sprite> ShopHead, Sp_ShopTalk;
    Ref<SceneObject> SpecialMoney; ///< the balance of the `purse`
    Ref<ItemSlot> coinItemSlot;
    Ref<Label> Lb_SpecialMoney;
    Ref<Button> Btn_BuyMoney, Btn_Refrash;
    Ref<UIWrapContent> WrapContent;
    Ref<ScrollView> scrollview;
    Ref<SceneObject> EmptyNote;

private:
    static const Type description;

    void update() override;

    void makeMenu();
    void RefreshHints();
    /// From its start, with the lesson's goods or the server's.
    void FillShelf();
    void FillForLesson();
    /// False while the player has no content for the shop.
    bool ReadGoods();
    void FollowDiscount();
    /// Closes the dialog when new goods have come without those that it offers.
    void WithdrawLostOffer();
    void GetShopBack();

    void FillColumn(SceneObject& column, int index);
    void MakeButton(UIBlock_Shop& cell, int rowIndex);
    void OfferAsGift(UIShopOnBuyItem& dialog);
    void OnBought();
    void OnRefreshed();
    void OnBuyMoney();

    Ref<Shop> MainShop;
    CurrencyType purse{};
    float discount = 1;    ///< what prices are multiplied by
    bool hasGoods = false; ///< the server's, as opposed to none yet or the lesson's
    bool inLesson = false; ///< until its gift has been handed out
    bool FirstOpen = true;
    double nextFetchTime = 0; ///< on the unscaled clock
};
