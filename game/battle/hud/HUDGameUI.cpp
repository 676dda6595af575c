#include "game/battle/hud/HUDGameUI.h"

#include "game/ui/framework/pages/UIPageManager.h"

DESCRIBE(HUDGameUI, ("private"), m_front)
