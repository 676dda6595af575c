#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Advertises the bonus for the first purchase.
class UIFirstCharge : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIFirstCharge";

    /// Without `leadsToStore` it is a notice, which the lobby shows once.
    void Init(bool leadsToStore);

    Ref<Picture> texture;
    Ref<Button> Btn;

private:
    static const Type description;
};
