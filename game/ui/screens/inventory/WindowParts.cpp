#include "game/ui/screens/inventory/WindowParts.h"

#include "engine/animation/Tween.h"
#include "engine/widgets/layout/GridLayout.h"
#include "game/model/player/MainPlayer.h"
#include "game/ui/framework/CUIManager.h"

void PlayTweens(SceneObject& part) {
    part.setActive(true);
    for (const Ref<Tween>& tween : part.allBelow<Tween>()) tween->restart();
}

void Rearrange(const SceneObject& parent) {
    if (const Ref<GridLayout> grid = parent.get<GridLayout>()) grid->arrange();
}

void MarkHintSeen(HintType kind, const std::string& marker) {
    ThePlayer().UpdateHintColor(kind, marker);
    TheWindows().UpdateHintUI(kind);
}

bool CanPayCoins(CUIWindow& window, std::int64_t price) {
    if (ThePlayer().Coin() >= price) return true;
    CUIManager::ShowNoCoinDialog(&window);
    return false;
}
