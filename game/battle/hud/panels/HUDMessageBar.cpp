#include "game/battle/hud/panels/HUDMessageBar.h"

#include "engine/widgets/Widgets.h"
#include "game/battle/hud/HUDAccess.h"
#include "game/battle/hud/HUDGameUI.h"

DESCRIBE(HUDMessageBar, Background, Label, HideMessage, HideMessage2, HideMessage3, ("optional"), Label2, Label3,
         ("private"), isHolding)

namespace {

constexpr Vec2 usualStrip{466, 78}, largeStrip{731, 122};
constexpr float stripInSeconds = 0.5f, stripOutSeconds = 1;

/// The time is that of a whole fade, so one that has come halfway takes half of it.
void FadeStripPart(Widget& part, float alpha, float seconds) {
    tweenTo<AlphaTween>(part.object(), alpha, seconds * std::abs(alpha - part.alpha()));
}

void TintByQuality(Label& label, int quality) {
    if (const Ref<HUDGameUI> hub = HUDAccess::Hub(); hub && quality >= 0)
        label.setGradient(hub->GetLabelTopColor(quality - 1), hub->GetLabelBottomColor(quality - 1));
}

} // namespace

void HUDMessageBar::whenCreated() {
    for (const Ref<Widget>& part : std::initializer_list<Ref<Widget>>{Background, Label, Label2, Label3})
        if (part) part->setAlpha(0);
}

bool HUDMessageBar::IsShowing() const { return isHolding || Background->alpha() > 0 || Label->alpha() > 0; }

void HUDMessageBar::ShowMessage(std::string_view text, float seconds, int quality, float maxSeconds) {
    if (!Show(*Label, text, usualStrip)) return;
    TintByQuality(*Label, quality);
    HideAfter("HideMessage", seconds, maxSeconds);
}

void HUDMessageBar::ShowMessage2(std::string_view text, float seconds, int quality, float maxSeconds) {
    if (!Show(*Label2, text, largeStrip)) return;
    TintByQuality(*Label2, quality);
    HideAfter("HideMessage2", seconds, maxSeconds);
}

void HUDMessageBar::ShowStopRepeatMessage(std::string_view text, float seconds, float maxSeconds) {
    if (Show(*Label3, text, usualStrip)) HideAfter("HideMessage3", seconds, maxSeconds);
}

bool HUDMessageBar::Show(engine::Label& slot, std::string_view text, Vec2 backgroundSize) {
    if (text.empty() || text == " ") return false;
    for (const Ref<engine::Label>& label : {Label, Label2, Label3}) {
        if (!label) continue;
        // One that is switched off can't fade any more, and would count as showing for good.
        if (label != &slot) tweenTo<AlphaTween>(label->object(), 0, 0);
        label->object().setActive(label == &slot);
    }
    Background->setSize(backgroundSize);
    slot.setText(text);
    FadeStripPart(*Background, 1, stripInSeconds);
    FadeStripPart(slot, 1, stripInSeconds);
    return true;
}

void HUDMessageBar::HideAfter(std::string_view operation, float seconds, float maxSeconds) {
    isHolding = true;
    cancelCalls();
    callAfter(operation, std::max(1.f, std::min(seconds, maxSeconds)));
}

void HUDMessageBar::HideMessage3() {
    FadeOut(*Label3);
    Label3->object().setActive(false);
}

void HUDMessageBar::FadeOut(engine::Label& slot) {
    isHolding = false;
    FadeStripPart(*Background, 0, stripOutSeconds);
    FadeStripPart(slot, 0, stripOutSeconds);
}
