#pragma once
#include "game/foundation/Engine.h"

class CharController;
class GameSFX;
class ZephMainController;

/// The close-up of a boss whose resist gauge has just been broken: for two seconds the battle crawls, the camera looks
/// at the blow, and a banner says what has happened. The player's hero can be neither steered nor hurt meanwhile.
class ResistBreak : public Component {
public:
    /// Ignored while one plays.
    void Begin(const Ref<CharController>& monster);
    /// Gives the speed, the camera and the controls back at once.
    void Stop();
    bool IsPlaying() const { return isPlaying; }

    Ref<ZephMainController> battle;

private:
    static const Type description;

    Routine Play(Ref<CharController> monster);
    Routine ShowBanner();
    void ShowEffect(CharController& monster);
    void SlowDown(const Ref<SceneObject>& lookedAt);
    void End();
    void EnableControls(bool enable);

    bool isPlaying = false;
    Ref<GameSFX> effect;
    Routine playing, banner;
};
