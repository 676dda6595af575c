#pragma once
#include "game/ui/framework/CUIWindow.h"

// The world boss and the national wars each have a stamina of their own, and share these two windows for it.

/// Tells when that stamina comes back, for as long as its counter is held. It is on no window stack.
class UIBossStamina : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Boss/UIBossStamina";

    /// Below the button, as a part of its window, with which it goes.
    static Ref<UIBossStamina> Hang(CUIWindow& owner, const Button& addButton, bool isNationalWars);
    void Init();

    Ref<Label> buyCount, point, fullpoint;
    bool isNationalWars = false;

private:
    static const Type description;

    void RefreshTimers();
};

/// Sells it. The opener sets `isNationalWars` where that applies, and calls `Init`.
class UIBuyBossStaminaDialog : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Boss/UIBuyBossStaminaDialog";

    void Init();
    void Initialize() override;
    void RefreshUI() override { Init(); }

    Ref<Label> Text;
    Ref<Button> OKBtn, CancelBtn;
    bool isNationalWars = false;

private:
    static const Type description;

    void OnOK();
    void OnBought(int gain);
};
