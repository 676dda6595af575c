#include "game/ui/screens/menu/profile/UIFAQ.h"

DESCRIBE(UIFAQ)
