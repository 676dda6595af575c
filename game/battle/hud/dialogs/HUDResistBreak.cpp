#include "game/battle/hud/dialogs/HUDResistBreak.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(HUDResistBreak, label1, label2)
DESCRIBE(HUDGMDialog)

void HUDResistBreak::Init(std::string_view text) {
    label1->setText(text);
    label2->setText(text);
}
