#include "game/ui/screens/menu/topbar/BalanceBar.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/MainPlayer.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/menu/topbar/StaminaInfo.h"

DESCRIBE(BalanceBar, Coin, Gem, Stamina, AddCoinBtn, AddGemBtn, AddStaminaBtn, ShowStaminaInfoBtn, RefreshStamina,
         ("private"), StaminaInfoWindow)

void BalanceBar::Refresh() {
    const MainPlayer& player = ThePlayer();
    Gem->setText(concat(player.Gem()));
    Coin->setText(concat(player.Coin()));
    RefreshStamina();
}

void BalanceBar::RefreshStamina() {
    MainPlayer& player = ThePlayer();
    const unsigned stamina = player.noUpdateStamina();
    const unsigned maximum = TheTables().mUserLevelTable.GetValue(player.Level(), "MaxStamina", 0u);
    Stamina->setText(
        formatText(stamina < maximum ? "[FF8200]{0}/{1}[-]" : "[5DFF00]{0}[-]/[FF8200]{1}[-]", stamina, maximum));
}

void BalanceBar::ShowStaminaInfo() {
    constexpr int depth = 600;
    constexpr Vec2 fromButton{-199, -150};
    const Ref<SceneObject> camera = TheWindows().GetUICamera();
    const Ref<SceneObject> popUp = instantiate("UILocal/Prefabs/NewStaminaInfo", camera);
    if (!popUp) return;
    const Vec3 button = camera->toLocal(AddStaminaBtn->object().position());
    popUp->setLocalPosition({button.x + fromButton.x, button.y + fromButton.y, 0});
    popUp->get<Panel>()->setDepth(depth);
    StaminaInfoWindow = popUp->get<StaminaInfo>();
    StaminaInfoWindow->Initialize();
}

void BalanceBar::CloseStaminaInfo() {
    if (StaminaInfoWindow) StaminaInfoWindow->OnUndo();
}
