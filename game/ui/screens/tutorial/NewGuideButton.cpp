#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(NewGuideButton, m_sType, m_sParam, m_sValue, onTarget, m_bAutoEvent)

Ref<NewGuideButton> NewGuideButton::AddNewGuideButton(SceneObject& button, std::string type, std::string param,
                                                      std::string value) {
    const Ref<NewGuideButton> mark = button.getOrAdd<NewGuideButton>();
    mark->m_sType = std::move(type);
    mark->m_sParam = std::move(param);
    mark->m_sValue = std::move(value);
    return mark;
}
