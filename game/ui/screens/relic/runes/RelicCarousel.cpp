#include "game/ui/screens/relic/runes/RelicCarousel.h"

#include "engine/widgets/Widgets.h"
#include "game/model/relics/Relic.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/relic/RelicSlot.h"

DESCRIBE(RelicCarousel, View, Cells, Btn_DownLeft, Btn_DownRight, ("private"), relics, onChosen, chosenPlace)

namespace {

/// Of the five cells, as they stand at the start.
constexpr int firstMiddlePlace = 2;
/// With two relics only the neighbours are in view, so that neither shows twice on one side.
constexpr float pairViewWidth = 232;

} // namespace

void RelicCarousel::Show(const List<Ref<Relic>>& owned, const Callback<void(const Ref<Relic>&)>& chosen) {
    relics = owned;
    onChosen = chosen;
    const bool turns = relics.size() > 1;
    SetShown(Btn_DownLeft, turns);
    SetShown(Btn_DownRight, turns);
    View->setEnabled(turns);
    if (relics.size() == 2) View->panel()->setWidth(pairViewWidth);
    Btn_DownLeft->onClick.set({this, [this] { TurnTo(chosenPlace - 1); }});
    Btn_DownRight->onClick.set({this, [this] { TurnTo(chosenPlace + 1); }});
    View->onDragFinished.set({this, [this] { TurnTo(chosenPlace); }});

    chosenPlace = firstMiddlePlace;
    View->moveTo({static_cast<float>(-chosenPlace * Cells->itemSize), 0, 0});
    Cells->onInitializeItem = {this, [this](const Ref<SceneObject>& cell, int, int place) { FillCell(*cell, place); }};
    Cells->Init();
    onChosen(RelicAt(chosenPlace));
}

void RelicCarousel::FillCell(SceneObject& cell, int place) {
    RelicSlot& slot = *cell.getBelow<RelicSlot>(Search::includeInactive);
    slot.object().setActive(relics.size() > 1 || place == firstMiddlePlace);
    slot.Init(RelicAt(place)->itemID);
    slot.Selected(place == chosenPlace);
    slot.Btn->onClick.set({this, [this, place] { TurnTo(place); }});
}

const Ref<Relic>& RelicCarousel::RelicAt(int place) const {
    return relics[((place - firstMiddlePlace) % relics.size() + relics.size()) % relics.size()];
}

int RelicCarousel::PlaceInMiddle() const {
    return roundHalfToEven(-View->object().localPosition().x / Cells->itemSize);
}

void RelicCarousel::TurnTo(int place) {
    View->stop();
    SpringMover::send(View->object(), {static_cast<float>(-place * Cells->itemSize), 0, 0}, 20);
}

void RelicCarousel::update() {
    if (relics.empty() || PlaceInMiddle() == chosenPlace) return;
    chosenPlace = PlaceInMiddle();
    Cells->ResetAll();
    onChosen(RelicAt(chosenPlace));
}
