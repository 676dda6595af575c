#pragma once
#include "game/ui/framework/CUIWindow.h"

/// A pop-up that belongs to the window below it. When it hides for a source of items, that window hides too, and they
/// come back together.
class HeroPopUp : public CUIWindow {
public:
    int GetUIDepth() const override { return m_Parent ? m_Parent->GetUIDepth() : Depth; }
    int GetMaskDepth() const override { return Depth - 1; }
    void Show() override;
    void Hide() override;

private:
    static const Type description;
};
