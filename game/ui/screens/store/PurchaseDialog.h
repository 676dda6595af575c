#pragma once
#include "game/ui/framework/CUIWindow.h"

class OfferPicture;

/// Base of the confirmations before a purchase, with the notice and the link to the terms of refund.
class PurchaseDialog : public CUIWindow {
public:
    void Initialize() override;

    Ref<OfferPicture> m_Texture;
    Ref<Label> Lb_Title, Lb_Content;
    Ref<Button> Btn_OK, Btn_Cancel, Btn_Refund;

protected:
    /// Runs when the player agrees.
    Action callback;

private:
    static const Type description;

    void OnOK();
};
