#include "game/ui/framework/labels/UIMiddleLabel.h"

#include "engine/widgets/text/Label.h"

DESCRIBE(UIMiddleLabel, ("optional"), m_Label, ("private"), m_sText)

void UIMiddleLabel::whenStarted() {
    if (!m_Label) m_Label = object().get<Label>();
}

void UIMiddleLabel::update() {
    if (!m_Label || m_Label->text() == m_sText) return;
    m_sText = m_Label->text();
    const Vec3 position = object().localPosition();
    object().setLocalPosition({-m_Label->printedSize().x / 2, position.y, position.z});
}
