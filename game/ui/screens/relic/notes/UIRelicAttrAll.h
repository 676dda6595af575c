#pragma once
#include "game/ui/framework/CUIWindow.h"

/// What all relics give together, as a table: a line for each attribute, a column for each main attribute of heroes.
class UIRelicAttrAll : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelicAttrAll";

    void Initialize() override;

    Ref<Label> m_title, m_str, m_dex, m_int, m_vit;
    Ref<SceneObject> Nothing;

private:
    static const Type description;
};
