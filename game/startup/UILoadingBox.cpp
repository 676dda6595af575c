#include "game/startup/UILoadingBox.h"

DESCRIBE(UILoadingBox)
