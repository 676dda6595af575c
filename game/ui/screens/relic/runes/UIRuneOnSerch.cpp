#include "game/ui/screens/relic/runes/UIRuneOnSerch.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(UIRuneOnSerch, m_btnRuneFram, m_btnRuneFight)

void UIRuneOnSerch::Initialize() {
    m_btnRuneFram->onClick += [] { CUIManager::ShowWindowByType(UIWindowType::Shop_Normal); };
    m_btnRuneFight->onClick += [] { CUIManager::ShowWindowByType(UIWindowType::RuneFight); };
}
