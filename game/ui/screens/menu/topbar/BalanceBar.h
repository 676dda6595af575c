#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class StaminaInfo;

/// Coins, gems and stamina, each with a button that gets more. Its owner says what the buttons do, and when to redraw
/// the stamina; the money follows the wallet by itself.
class BalanceBar : public Component {
public:
    void Refresh();
    void RefreshStamina();
    static std::string StaminaText(unsigned stamina, unsigned maximum);
    /// Hangs a pop-up below a stamina's button, in front of all windows.
    static void HangBelow(SceneObject& popUp, const Button& addButton);
    /// The pop-up that tells when stamina comes back.
    void ShowStaminaInfo();
    void CloseStaminaInfo();

    Ref<Label> Coin, Gem, Stamina;
    Ref<Button> AddCoinBtn, AddGemBtn, AddStaminaBtn, ShowStaminaInfoBtn;

private:
    static const Type description;

    void lateUpdate() override;

    Ref<StaminaInfo> StaminaInfoWindow;
    unsigned shownCoins = 0, shownGems = 0;
};
