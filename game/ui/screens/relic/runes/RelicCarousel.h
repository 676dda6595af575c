#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Relic;
class UIWrapContent;

/// The player's relics in an endless row, which turns by its arrows, a drag or a tap. The one in the middle is chosen.
class RelicCarousel : public Component {
public:
    /// Starts with the first in the middle. `onChosen` hears of that one at once, and of every later change.
    void Show(const List<Ref<Relic>>& relics, const Callback<void(const Ref<Relic>&)>& onChosen);

    Ref<ScrollView> View;
    Ref<UIWrapContent> Cells;
    Ref<Button> Btn_DownLeft, Btn_DownRight;

private:
    static const Type description;

    void update() override;

    // A place is a number along the endless row, counted in cells.

    void FillCell(SceneObject& cell, int place);
    const Ref<Relic>& RelicAt(int place) const;
    int PlaceInMiddle() const;
    void TurnTo(int place);

    List<Ref<Relic>> relics;
    Callback<void(const Ref<Relic>&)> onChosen;
    int chosenPlace = 0;
};
