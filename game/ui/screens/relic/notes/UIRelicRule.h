#pragma once
#include "game/ui/framework/CUIWindow.h"

/// The rules of the relics, or of the runes. The text lies in the template.
class UIRelicRule : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelicRule";
    static constexpr std::string_view RunePath = "UILocal/Prefabs/Relic/UIRuneRule";

private:
    static const Type description;
};
