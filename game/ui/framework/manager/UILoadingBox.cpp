#include "game/ui/framework/manager/UILoadingBox.h"

DESCRIBE(UILoadingBox)
