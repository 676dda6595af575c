#include "game/ui/screens/menu/profile/UIETC.h"

DESCRIBE(UIETC)
