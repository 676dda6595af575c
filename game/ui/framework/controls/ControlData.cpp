#include "game/ui/framework/controls/ControlData.h"

DESCRIBE(UIFilterTag, m_index)
DESCRIBE(UIDataProvider)
