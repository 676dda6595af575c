#include "game/ui/screens/inventory/WindowParts.h"

#include "engine/animation/Tween.h"
#include "engine/widgets/layout/GridLayout.h"
#include "game/model/player/MainPlayer.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/UIWrapContent.h"

void PlayTweens(SceneObject& part) {
    part.setActive(true);
    for (const Ref<Tween>& tween : part.allBelow<Tween>()) tween->restart();
}

void ShowGrid(UIWrapContent& rows, int count, const Callback<void(SceneObject&, int)>& fill) {
    const int columns = rows.object().children().front()->children().size();
    const auto fillRow = [=](SceneObject& row, int rowIndex) {
        int entry = rowIndex * columns;
        for (const Ref<SceneObject>& cell : row.children()) {
            cell->setActive(entry < count);
            if (entry < count) fill(*cell, entry);
            ++entry;
        }
    };
    rows.ShowEntries((count + columns - 1) / columns, {&rows, fillRow});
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
