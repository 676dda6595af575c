#include "game/ui/screens/menu/UIETC.h"

DESCRIBE(UIETC)
