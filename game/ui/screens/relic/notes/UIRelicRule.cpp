#include "game/ui/screens/relic/notes/UIRelicRule.h"

DESCRIBE(UIRelicRule)
