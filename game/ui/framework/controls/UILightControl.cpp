#include "game/ui/framework/controls/UILightControl.h"

#include "engine/widgets/pictures/Sprite.h"

DESCRIBE(UILightControl, openLight, closeLight, ("optional"), m_Light)
DESCRIBE(UILightControlManager, LightOn, LightOff, ("private"), m_Lights)

bool UILightControl::isLight() const { return m_Light && m_Light->isRunning(); }

void UILightControl::setLight(bool on) {
    if (m_Light) m_Light->object().setActive(on);
}

void UILightControl::whenCreated() {
    if (m_Light) return;
    if (const auto sprites = object().allBelow<Sprite>(Search::includeInactive); !sprites.empty())
        m_Light = sprites.back();
}

void UILightControlManager::setLight(bool on) {
    for (const Ref<UILightControl>& light : m_Lights) light->setLight(on);
}
