#include "game/assets/TextAssetCollector.h"

DESCRIBE(TextAssetCollector, textCollects)
