#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Leads to where runes are found: the shop, and the mines of the world. It stays open below them.
class UIRuneOnSerch : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRuneOnSerch";

    void Initialize() override;

    Ref<Button> m_btnRuneFram, m_btnRuneFight;

private:
    static const Type description;
};
