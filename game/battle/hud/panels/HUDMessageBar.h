#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// A strip that fades in with a text, holds it and fades out. Its three labels take turns on one background: the usual
/// one, a large one, and one for a notice. A text replaces what is on show; an empty one is ignored.
class HUDMessageBar : public Component {
public:
    static constexpr int NoQuality = -1;

    /// The time is kept between 1 and `maxSeconds`. The text takes the colours of an item's quality.
    void ShowMessage(std::string_view text, float seconds, int quality, float maxSeconds);
    void ShowMessage2(std::string_view text, float seconds, int quality, float maxSeconds);
    void ShowStopRepeatMessage(std::string_view text, float seconds, float maxSeconds);
    void HideMessage() { FadeOut(*Label); }
    void HideMessage2() { FadeOut(*Label2); }
    void HideMessage3();
    /// From the moment that a text is given until it has faded out.
    bool IsShowing() const;

    Ref<Sprite> Background;
    Ref<engine::Label> Label, Label2, Label3;

private:
    static const Type description;

    void whenCreated() override;

    /// False when the text was ignored.
    bool Show(engine::Label& slot, std::string_view text, Vec2 backgroundSize);
    void HideAfter(std::string_view operation, float seconds, float maxSeconds);
    void FadeOut(engine::Label& slot);

    bool isHolding = false;
};
