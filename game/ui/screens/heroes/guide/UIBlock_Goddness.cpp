#include "game/ui/screens/heroes/guide/UIBlock_Goddness.h"

DESCRIBE(UIBlock_Goddness, m_lbTip, m_lbBtn, m_btn_Go, ("optional"), m_lbTitle, ("private"), m_eType, m_eStage)
