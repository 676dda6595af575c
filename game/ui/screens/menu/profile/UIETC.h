#pragma once
#include "game/ui/framework/CUIWindow.h"

/// What there is to know about the game. Its template holds it all.
class UIETC : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIETC";

private:
    static const Type description;
};
