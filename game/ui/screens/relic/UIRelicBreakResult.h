#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Shows the dust that breaking relics has given.
class UIRelicBreakResult : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelicBreakResult";

    /// `onClosed` runs when the window closes, or at once when it can't open.
    static void Present(int dust, const Action& onClosed);

    void Initialize() override;
    void init(int getMoney);

    Ref<Button> closeBtn;
    Ref<Label> coin;

private:
    static const Type description;
};
