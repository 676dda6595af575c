#include "game/ui/framework/items/IconGridCtrl.h"

DESCRIBE(IconGridCtrl, Icon1, Icon2, Icon3, Icon4)
