#include "game/model/items/Item.h"
#include "game/ui/screens/shops/items/UIShopOnBuyItem.h"
#include "tests/support/FeatureTest.h"

namespace {

using ItemDetails = FeatureTest;

TEST_F(ItemDetails, APreviewShowsThePieceAndItsButtonOnlyCloses) {
    prepare({"veteran"});
    ScreenLinks::ItemDetails.Open(ShowWindowParam::eMask, make<Item>("131003040000000000"));
    rest();
    screenshot("ItemDetails");
    EXPECT_FALSE(isShown("Lb_BuyPrice"));
    EXPECT_NE(textOf("Value1"), "");
    EXPECT_TRUE(isShown("Member0"));
    EXPECT_EQ(textOf("Btn_Buy"), text("UI40021"));
    tap("Btn_Buy");
    EXPECT_EQ(windows.getWindowCount(), 0);
    EXPECT_THAT(server.requests("shop/buyitem"), IsEmpty());
}

TEST_F(ItemDetails, AnOpenerMayAskForItemsAsMoneyAndBuyByItself) {
    const Ref<UIShopOnBuyItem> dialog = open<UIShopOnBuyItem>();
    dialog->Init(false);
    dialog->SetItem(make<Item>(402021, 3), "523001", 12, 0);
    screenshot("ItemForItems");
    EXPECT_TRUE(isShown("Sp_MoneyType/ItemSlot(Clone)"));
    tap("Btn_Buy");
    EXPECT_EQ(takeAlert(), text("UI1003"));

    dialog->fnOnBuy = [] { notes.add("bought"); };
    tap("Btn_Buy");
    EXPECT_THAT(notes, ElementsAre("bought"));
    EXPECT_THAT(server.requests("shop/buyitem"), IsEmpty());
}

} // namespace
