#include "game/ui/screens/relic/notes/UIRelicMatApproach.h"

#include "engine/animation/PoseTweens.h"
#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/heroes/sources/UIHeroApproach.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(UIRelicMatApproach, mainPanel, subPanel, slotList, uiApproach, ChosenName, ("private"), materials, showSub)

namespace {

constexpr Vec3 mainEndPos{-246, 0, 0}, subEndPos{214, 0, 0};
constexpr float slideSeconds = 0.1f;

} // namespace

void UIRelicMatApproach::Initialize() {
    // The player may come back from a shop with some of them.
    onShow += {this, &UIRelicMatApproach::ShowMaterials};
}

void UIRelicMatApproach::setMat(const List<Ref<Item>>& itemlist) {
    materials = itemlist;
    ShowMaterials();
}

void UIRelicMatApproach::ShowMaterials() {
    FillRowOf(slotList, materials, [this](ItemSlot& cell, const Ref<Item>& material) {
        ItemLooks::ShowNeeded(cell, material, false);
        cell.object().get<Button>()->onClick.set({this, [this, material] { onSlot(material); }});
    });
}

void UIRelicMatApproach::onSlot(const Ref<Item>& material) {
    OnShowSub();
    ChosenName->setText(material->Name);
    uiApproach->Init(material, {this, &CUIWindow::Hide});
}

void UIRelicMatApproach::Slide(bool in) {
    if (std::exchange(showSub, in) == in) return;
    tweenTo<PositionTween>(*mainPanel, in ? mainEndPos : Vec3(), slideSeconds);
    subPanel->setActive(in);
    subPanel->setLocalPosition({});
    if (in) tweenTo<PositionTween>(*subPanel, subEndPos, slideSeconds);
}

bool UIRelicMatApproach::OnUndo() {
    if (!showSub) return CUIWindow::OnUndo();
    OnCloseSub();
    return true;
}
