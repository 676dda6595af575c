#include "game/ui/framework/items/ItemGridCtrl.h"

DESCRIBE(ItemGridCtrl, Item0, Item1, Item2, Item3, button0, button1, button2, button3)
