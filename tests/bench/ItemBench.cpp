#include "game/data/CommonData.h"
#include "game/rules/ItemId.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/inventory/enhance/UIEnchanceAdd.h"
#include "game/ui/screens/relic/UIRelic.h"
#include "game/ui/screens/relic/runes/UIRelicOnRune.h"
#include "game/ui/screens/special/chess/UIChessBoard.h"
#include "tests/bench/WindowBudgets.h"
#include "tests/support/items/ItemScreenTest.h"

namespace {

using ItemBench = WithWindowBudgets<ItemScreenTest>;

TEST_F(ItemBench, ABagOfAThousandPieces) {
    for (int i = 0; i < 1000; ++i) {
        const ItemId piece{
            .tableID = 111001 + i % 4 * 1000 + i / 4 % 4, .rank = 1 + i / 16 % 5, .enhanceLevel = i / 80};
        player.AddItem(piece.ToText(), 1, false);
    }
    Ref<UIBackpackSetting> bag;
    measureWindow("a bag of 1,000 pieces", [&] {
        bag = windows.ShowWindow<UIBackpackSetting>(ShowWindowParam::eMask);
        bag->MakeRightBorder(ItemType::NewEquip, true);
    });

    ScrollView& view = *bag->object().findDescendant("ListArea")->getBelow<ScrollView>();
    const auto scrollOneRow = [&] {
        view.moveTo(view.object().localPosition() + Vec3{0, static_cast<float>(bag->WrapContent->itemSize), 0});
        frame();
    };
    reportBudget("a frame that scrolls it by a row", millisecondsOf(scrollOneRow, 201), 1);
    reportBudget("its rows", bag->WrapContent->object().children().size(), 6, "rows");
}

TEST_F(ItemBench, TheWorkshopAndTheRelics) {
    prepare({"veteran"});
    server.ask("relic/changeRelic", {{"RelicID", 1}, {"ItemID", 810101}});
    reload();
    const ShowWindowParam mask = ShowWindowParam::eMask;
    measureWindow("the equipment bag", [&] { ScreenLinks::Enhance.Open(mask); });
    measureWindow("the workshop", [&] { windows.ShowWindow<UIEnchanceAdd>(mask)->Init(make<Item>(purpleHelm)); });
    measureWindow("the relics", [&] { windows.ShowWindow<UIRelic>(mask); });
    measureWindow("the rune board", [&] { windows.ShowWindow<UIRelicOnRune>(mask); });
    measureWindow("the chess board", [&] { windows.ShowWindow<UIChessBoard>(mask); });
}

} // namespace
