#include "game/ui/screens/relic/UIRelicBreakResult.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(UIRelicBreakResult, closeBtn, coin)

void UIRelicBreakResult::Present(int dust, const Action& onClosed) {
    const auto window = TheWindows().ShowWindow<UIRelicBreakResult>(ShowWindowParam::eMask);
    if (!window) return onClosed.callIfSet();
    window->init(dust);
    if (onClosed) window->onClose += onClosed;
}

void UIRelicBreakResult::Initialize() { closeBtn->onClick += {this, &UIRelicBreakResult::OnClose}; }

void UIRelicBreakResult::init(int getMoney) { coin->setText(concat(getMoney)); }
