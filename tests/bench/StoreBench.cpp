#include "game/ui/screens/store/UIChargePlus.h"
#include "game/ui/screens/store/UIIAP.h"
#include "game/ui/screens/store/gems/UIStore.h"
#include "game/ui/screens/store/gems/UIVIPPost.h"
#include "game/ui/screens/store/gifts/UIGifts.h"
#include "game/ui/screens/store/gifts/UILimitGift.h"
#include "game/ui/screens/store/gifts/VIPGift.h"
#include "tests/bench/WindowBudgets.h"
#include "tests/game/ui/screens/store/StoreTest.h"

namespace {

using StoreBench = WithWindowBudgets<StoreTest>;

TEST_F(StoreBench, TheWindows) {
    begin({"calendar on", "veteran"});
    for (const std::string_view path : {UIIAP::Path, UIStore::Path, UILimitGift::Path, UIGifts::Path, VIPGift::Path,
                                        UIChargePlus::Path, UIVIPPost::Path})
        measureWindow(path);
    measureWindow("the VIP pages", [] { CUIManager::ShowWindowByType(UIWindowType::VIPGift); });
}

} // namespace
