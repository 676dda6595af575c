#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Tells when stamina comes back, for as long as the top bar's counter is held. It is on no window stack.
class StaminaInfo : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/NewStaminaInfo";

    void Initialize() override;

    Ref<Label> buyCount, point, fullpoint;

private:
    static const Type description;

    void RefreshTimers();
};
