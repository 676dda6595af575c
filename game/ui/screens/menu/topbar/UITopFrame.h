#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class StaminaInfo;

/// The bar with coins, gems and stamina. It starts hidden; the window manager shows it with the windows that want it.
class UITopFrame : public Component {
public:
    Ref<Label> Coin, Gem, Stamina;
    Ref<Button> AddCoinBtn, AddGemBtn, AddStaminaBtn, ShowStaminaInfoBtn;

private:
    static const Type description;

    void whenStarted() override;

    void Show(bool show, int depth);
    void Refresh();
    void RefreshStamina();
    void ShowStaminaInfo();
    void CloseStaminaInfo();

    Ref<StaminaInfo> StaminaInfoWindow;
};
