#include "game/assets/WidgetsCollector.h"

DESCRIBE(WidgetsCollector, collects)
