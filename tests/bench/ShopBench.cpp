#include "game/ui/screens/shops/gacha/UIGacha.h"
#include "game/ui/screens/shops/gold/UIGoldHands.h"
#include "game/ui/screens/shops/items/UIShop.h"
#include "game/ui/screens/shops/lottery/UIShopLowPower.h"
#include "tests/bench/WindowBudgets.h"
#include "tests/game/ui/screens/shops/ShopsTest.h"

namespace {

using ShopBench = WithWindowBudgets<ShopsTest>;

TEST_F(ShopBench, TheWindows) {
    using enum ShowWindowParam;
    visit(UIWindowType::Shop_Normal);
    measureWindow("the general store", [this] { windows.ShowWindow<UIShop>(ePage)->Init(ShopIds::general); });
    measureWindow("the night market", [this] { windows.ShowWindow<UIShopLowPower>(ePage)->SetShopID(2, 1, 3); });
    measureWindow(UIGoldHands::Path);
    const Value today = server.ask("gacha/checkdailyhero", {{"Language", "en-US"}});
    measureWindow("the wishing well", [&] { windows.ShowWindow<UIGacha>(ePage)->setUI(today.list()); });
}

} // namespace
