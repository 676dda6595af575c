#include "game/ui/screens/store/StorePrompts.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/store/Purchases.h"
#include "game/session/Main.h"
#include "game/session/Prompts.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/store/UIIAP.h"

bool StorePrompts::CheckMayBuy() {
    if (TheTables().IsVersionEnable(VersionControl::GuestCanBuy) || !Main::IsEmptyBindID()) return true;
    TheWindows().ShowMessageNoTitle(Translations::text("UI40021"), Translations::text("UI560001"));
    return false;
}

void StorePrompts::SendPendingReceipts(CUIWindow& window, IAPType family) {
    const auto leave = [&window] {
        if (!window.isDestroyed()) window.OnUndo();
    };
    if (PendingReceipts(family).SlotForNext() == 0)
        TellWithButton(Translations::text("UI20698"), Translations::text("UI180005"), {&window, leave});
    const Action send{&window, [] { Purchases::Instance()->SendPending(); }};
    Purchases::Instance()->onReceiptFound += send;
    send();
}

void StorePrompts::OpenTab(int tab) {
    if (const auto store = TheWindows().ShowWindow<UIIAP>(ShowWindowParam::ePage)) store->ShowSubWindow(tab);
}
