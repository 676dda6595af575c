#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class AudioObject;

/// The banner that rolls a power from its old value to its new one, then fades and destroys itself.
class UIForce : public Component {
public:
    void Init(int oldPower, int newPower);
    /// Lays the title, the digits and the arrow out in a row that is centred on the origin.
    void ShowPower(int value);
    /// The decimal digits, the least significant first; a value below 1 gives the digit 0.
    static List<int> GetNumberList(int value);

    Ref<Sprite> Title;
    List<Ref<Sprite>> DefaultNumbers; ///< the first is copied when more are needed
    List<Ref<Sprite>> Backgrounds;    ///< they lie on their sides: their height follows the row's width
    Ref<Sprite> UP;                   ///< it bobs within its parent, which is placed
    float Duration = 1;               ///< the longest roll
    int OldPower = 0, NewPower = 0;

private:
    static const Type description;

    void update() override;
    void whenDestroyed() override { StopTicking(); }

    /// Answers the digit's width.
    static int SetNumber(int digit, Sprite& sprite, int x, int y);
    void StartFade();
    void StopTicking();

    List<Ref<Sprite>> m_listSprite;
    Ref<AudioObject> Audio;
    float TimeStamp = 0;
    bool FadeOut = false;
};
