#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class HUDKeyHint;
class HUDQTEEvent;

/// The prompt of a quick-time event: tap it once, tap it many times, or swipe. It waits for `Delay`, and then reads the
/// touches for `Duration`; both are game time, which the event slows down. `HUDQTEEvent` sets it up and starts it.
class HUDQTE : public Component {
public:
    enum class QTE_Type { SinglePress, MutiPress, Slash, Count };

    /// Without a manager it switches itself off, and answers false.
    bool SetValue(const Ref<HUDQTEEvent>& manager);
    /// Takes its place on the screen anew.
    void UpdatePos(const HUDQTEEvent& manager);
    /// Starts it, unless it is playing.
    void DoOnce();
    /// Ends it as it stands.
    void Stop() { phase = Phase::over; }
    bool EventPlaying() const { return phase != Phase::over; }
    bool Succeed() const;
    int Score() const { return score; }

    /// Whether a touch has begun on it in this frame.
    bool PressCheck();
    /// Whether that point of the screen is on it. Either way the touch is shown.
    bool Intersect(Vec2 point);
    /// Follows the finger for a frame. True when there is a swipe to judge, which `SlashCheckScore` then does.
    bool SlashCheck();
    bool SlashCheckScore();

    QTE_Type Type = QTE_Type::SinglePress;
    float Delay = 0, Duration = 1;

    /// For taps: the box that counts, and what is shown wherever a finger comes down.
    float TouchWidth = 100, TouchHeight = 100;
    Ref<SceneObject> TouchHitPrefabs;
    /// For many taps: how many, and the gauge of them.
    int ScoreNeeded = 1;
    Ref<ImageWidget> scoreSprite;

    /// For a swipe: it succeeds when it drags the object onto the end, or when it is straight and in that direction.
    Vec3 SlashDirection = Vec3::right;
    Ref<SceneObject> SlashObject, SlashEndObject, SlashSucceedTweenObject;
    /// Holds those objects as for a swipe to the right, and is turned to the direction.
    Ref<SceneObject> SlashGuide;
    /// Says what to do, and which key stands in for the swipe. It goes when the swipe is over.
    Ref<HUDKeyHint> SlashHint;
    /// It stays up after its swipe, for the show of success.
    bool SlashDelay = false;

    /// In pixels.
    Vec2 Pos2D;

private:
    enum class Phase { over, delaying, live };
    static const engine::Type description;

    void update() override;

    void BeginSlash();
    void UpdateDelay();
    void UpdatePress();
    /// The attack's key stands in for a tap, once taps count: in a fight it has been hammered all along.
    bool KeyCheck();
    void UpdateSlash();
    void NameSlashKey();
    /// The stick, or a key for walking, stands in for a swipe that way. It has to be pushed anew: the hero may have
    /// been walking that way all along.
    bool PushCheck();
    void Finish();

    Ref<HUDQTEEvent> eventParent;
    Phase phase = Phase::over;
    double phaseEnd = 0;
    int score = 0;
    bool getTouchThisFrame = false, slashSucceed = false, slashFail = false, isPushed = false;
    /// On the screen.
    Vec2 slashOrigin, slashEnd;
    /// In the world.
    Vec3 endPosition;
};
