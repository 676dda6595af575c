#include "game/ui/screens/store/PurchaseDialog.h"

#include "engine/device/Device.h"
#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"

DESCRIBE(PurchaseDialog, m_Texture, Lb_Title, Lb_Content, Btn_OK, Btn_Cancel, Btn_Refund, ("private"), callback)

void PurchaseDialog::Initialize() {
    Btn_OK->onClick += {this, &PurchaseDialog::OnOK};
    Btn_Cancel->onClick += {this, &CUIWindow::OnClose};
    Btn_Refund->onClick += {this, [] { Device::openUrl(TheTables().GetSetting("URLRefundText")); }};
}

void PurchaseDialog::OnOK() {
    OnClose();
    callback.callIfSet();
}
