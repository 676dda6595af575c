#include "game/ui/framework/screen/Foreground.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/framework/CUIWindow.h"

DESCRIBE(Foreground, ("private"), m_hidden, m_alphas)

void Foreground::whenEnabled() {
    if (const Ref<CUIWindow> window = object().getAbove<CUIWindow>()) HideOthers(window->object());
}

void Foreground::whenDisabled() {
    for (int i = 0; i < m_hidden.size(); ++i)
        if (m_hidden[i]) m_hidden[i]->setAlpha(m_alphas[i]);
    m_hidden.clear();
    m_alphas.clear();
}

// An opacity reaches all that lies below.
void Foreground::HideOthers(const SceneObject& above) {
    for (const Ref<SceneObject>& child : above.children()) {
        if (child == &object()) continue;
        const Ref<InterfaceElement> element = child->get<InterfaceElement>();
        if (!element || object().isWithin(*child)) {
            HideOthers(*child);
            continue;
        }
        m_hidden.add(element);
        m_alphas.add(element->alpha());
        element->setAlpha(0);
    }
}
