#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Keeps a left-aligned label centred on its parent, by moving its object whenever the text has changed.
class UIMiddleLabel : public Component {
public:
    /// Without it, the one on its object.
    Ref<Label> m_Label;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;

    std::string m_sText;
};
