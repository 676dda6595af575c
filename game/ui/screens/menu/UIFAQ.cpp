#include "game/ui/screens/menu/UIFAQ.h"

DESCRIBE(UIFAQ)
