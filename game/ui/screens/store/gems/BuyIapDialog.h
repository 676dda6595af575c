#pragma once
#include "game/ui/screens/store/PurchaseDialog.h"

class Store;

/// Confirms a product of the gem store, with the bonus that this purchase would bring.
class BuyIapDialog : public PurchaseDialog {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Store/BuyIapDialog";

    void SetItem(const Store& product, Action buy);

    Ref<Label> Lb_Detail;

private:
    static const Type description;
};
