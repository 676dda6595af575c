#pragma once
#include "game/model/store/PendingReceipts.h"
#include "game/ui/framework/ShowWindowParam.h"

class CUIWindow;

/// What the store's windows ask and tell the player alike.
namespace StorePrompts {

/// How their confirmations are opened.
inline constexpr ShowWindowParam confirmation = ShowWindowParam::eFramedPage;

/// False for a guest while guests may not buy, who is told so.
bool CheckMayBuy();
/// Sends the receipts that wait, and those that turn up while the window is open. When they fill every slot of its
/// family, the player is told and the window closes.
void SendPendingReceipts(CUIWindow& window, IAPType family);
/// Opens `UIIAP` on a tab.
void OpenTab(int tab);

} // namespace StorePrompts
