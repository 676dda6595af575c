#include "game/ui/screens/menu/topbar/BalanceBar.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/menu/topbar/StaminaInfo.h"

DESCRIBE(BalanceBar, Coin, Gem, Stamina, AddCoinBtn, AddGemBtn, AddStaminaBtn, ShowStaminaInfoBtn, RefreshStamina,
         ("private"), StaminaInfoWindow, shownCoins, shownGems)

void BalanceBar::Refresh() {
    const Player& player = ThePlayer();
    Gem->setText(concat(shownGems = player.Gem()));
    Coin->setText(concat(shownCoins = player.Coin()));
    RefreshStamina();
}

void BalanceBar::lateUpdate() {
    if (ThePlayer().Coin() != shownCoins || ThePlayer().Gem() != shownGems) Refresh();
}

void BalanceBar::RefreshStamina() {
    Player& player = ThePlayer();
    Stamina->setText(StaminaText(The<PlayerResources>().noUpdateStamina(),
                                 TheTables().mUserLevelTable.GetValue(player.Level(), "MaxStamina", 0u)));
}

std::string BalanceBar::StaminaText(unsigned stamina, unsigned maximum) {
    return formatText(stamina < maximum ? "[FF8200]{0}/{1}[-]" : "[5DFF00]{0}[-]/[FF8200]{1}[-]", stamina, maximum);
}

void BalanceBar::HangBelow(SceneObject& popUp, const Button& addButton) {
    constexpr int depth = 600;
    constexpr Vec2 fromButton{-199, -150};
    popUp.setLocalPosition(withZ(popUp.parent()->toLocal(addButton.object().position()).xy() + fromButton));
    popUp.get<Panel>()->setDepth(depth);
}

void BalanceBar::ShowStaminaInfo() {
    const Ref<SceneObject> popUp = instantiate(StaminaInfo::Path, TheWindows().GetUICamera());
    if (!popUp) return;
    HangBelow(*popUp, *AddStaminaBtn);
    StaminaInfoWindow = popUp->get<StaminaInfo>();
    StaminaInfoWindow->Initialize();
}

void BalanceBar::CloseStaminaInfo() {
    if (StaminaInfoWindow) StaminaInfoWindow->OnUndo();
}
