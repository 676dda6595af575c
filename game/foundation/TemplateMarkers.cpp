#include "game/foundation/TemplateMarkers.h"

DESCRIBE(ReleaseComponent)
DESCRIBE(ObjectMarkCount, objectCount)
