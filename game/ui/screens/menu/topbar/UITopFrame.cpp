#include "game/ui/screens/menu/topbar/UITopFrame.h"

#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/MainPlayer.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/menu/topbar/StaminaInfo.h"

DESCRIBE(UITopFrame, Coin, Gem, Stamina, AddCoinBtn, AddGemBtn, AddStaminaBtn, ShowStaminaInfoBtn, RefreshStamina,
         ("private"), StaminaInfoWindow)

void UITopFrame::whenStarted() {
    const auto opens = [this](const Ref<Button>& button, ScreenLink screen) {
        using enum ShowWindowParam;
        button->onClick += {this, [screen] { screen.OpenOnce(eMask | eBack | eTopframe | eMenu); }};
    };
    opens(AddCoinBtn, ScreenLinks::GoldExchange);
    opens(AddGemBtn, ScreenLink("UILocal/Prefabs/Store/UIStore"));
    opens(AddStaminaBtn, ScreenLinks::BuyStamina);
    ShowStaminaInfoBtn->onPress += {this, &UITopFrame::ShowStaminaInfo};
    ShowStaminaInfoBtn->onRelease += {this, &UITopFrame::CloseStaminaInfo};

    ThePlayer().fnUpdateUI += {this, &UITopFrame::Refresh};
    Refresh();
    callRepeatedly("RefreshStamina", 1, 1);

    TheWindows().m_fnShowTopFrame = {this, &UITopFrame::Show};
    object().setActive(false);
}

void UITopFrame::Show(bool show, int /*depth*/) {
    if (isDestroyed()) return;
    object().setActive(show);
    if (show) Refresh();
}

void UITopFrame::Refresh() {
    const MainPlayer& player = ThePlayer();
    Gem->setText(concat(player.Gem()));
    Coin->setText(concat(player.Coin()));
    RefreshStamina();
}

void UITopFrame::RefreshStamina() {
    MainPlayer& player = ThePlayer();
    const unsigned stamina = player.noUpdateStamina();
    const unsigned maximum = TheTables().mUserLevelTable.GetValue(player.Level(), "MaxStamina", 0u);
    Stamina->setText(
        formatText(stamina < maximum ? "[FF8200]{0}/{1}[-]" : "[5DFF00]{0}[-]/[FF8200]{1}[-]", stamina, maximum));
}

void UITopFrame::ShowStaminaInfo() {
    constexpr int depth = 600;
    constexpr Vec2 fromButton{-199, -150};
    const Ref<SceneObject> camera = TheWindows().GetUICamera();
    const Ref<SceneObject> popUp = instantiate("UILocal/Prefabs/NewStaminaInfo", camera);
    const Vec3 button = camera->toLocal(AddStaminaBtn->object().position());
    popUp->setLocalPosition({button.x + fromButton.x, button.y + fromButton.y, 0});
    popUp->get<Panel>()->setDepth(depth);
    StaminaInfoWindow = popUp->get<StaminaInfo>();
    StaminaInfoWindow->Initialize();
}

void UITopFrame::CloseStaminaInfo() {
    if (StaminaInfoWindow) StaminaInfoWindow->OnUndo();
}
