#include "game/ui/screens/rankings/PlaceBadge.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(PlaceBadge, Medal, Number)

void PlaceBadge::Show(int place) {
    constexpr const char* medals[] = {"ID_UI_p103", "ID_UI_p104", "ID_UI_p105"};
    const bool hasMedal = place >= 1 && place <= std::ssize(medals);
    Medal->object().setActive(hasMedal);
    Number->object().setActive(!hasMedal);
    if (hasMedal) Medal->setSprite(medals[place - 1]);
    else Number->setText(place == 0 ? "–" : concat(place));
}
