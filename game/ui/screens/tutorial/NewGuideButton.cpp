#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(NewGuideButton, m_sValue, m_bAutoEvent)
