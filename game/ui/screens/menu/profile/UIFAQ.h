#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Questions and answers. Its template holds them all.
class UIFAQ : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIFAQ";

private:
    static const Type description;
};
