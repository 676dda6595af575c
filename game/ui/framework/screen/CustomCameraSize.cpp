#include "game/ui/framework/screen/CustomCameraSize.h"

DESCRIBE(CustomCameraSize, X, Y, W, H)
