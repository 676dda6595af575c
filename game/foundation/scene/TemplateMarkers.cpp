#include "game/foundation/scene/TemplateMarkers.h"

DESCRIBE(ReleaseComponent)
DESCRIBE(ObjectMarkCount, objectCount)
