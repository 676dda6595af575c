#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class AudioObject;
class UINumberAnimation;

/// The banner of the power that all heroes share, from the chess board, relics and runes. It rolls to the new value and
/// then destroys itself. It is no window; `CUIManager::ShowChessboardPower` makes one.
class UIChessBoardForce : public Component {
public:
    /// Lies above a window of the depth `d`. Without a change it goes at once.
    void SettingUI(int ori, int aft, int d);
    void close() { object().destroy(); }

    Ref<SceneObject> Add_UI, Sub_UI;
    Ref<Label> add_text, sub_text;
    Ref<UINumberAnimation> text_Ani;

private:
    static const Type description;

    void whenDestroyed() override { StopSound(); }

    Routine Linger();
    void StopSound();

    Ref<AudioObject> Audio;
};
