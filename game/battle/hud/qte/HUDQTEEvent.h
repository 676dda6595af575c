#pragma once
#include "game/battle/hud/qte/HUDQTE.h"

#include <array>

namespace engine {
class Camera;
class ParticleEmitter;
} // namespace engine

/// Runs quick-time events: an animation asks for one, the game slows down, a prompt (`HUDQTE`) appears, and a success
/// is celebrated before the game speeds up again. The battle never learns the outcome.
///
/// There is one event at a time, and a request that comes meanwhile is dropped. However it ends, also when the HUD is
/// switched off or destroyed, the game gets its speed back.
class HUDQTEEvent : public Component {
public:
    /// By `HUDQTE::QTE_Type`.
    static constexpr std::array<std::string_view, 3> PrefabNames{"UILocal/HUD/HUD_QTE_2S", "UILocal/HUD/HUD_QTE_combo",
                                                                 "UILocal/HUD/HUD_QTE_Slash"};

    /// Makes the prompts and the effect of success.
    void Init(const Ref<SceneObject>& parent, int depth);
    /// The place is from the middle of the screen. For every value after it, 0 keeps the one from last time.
    void AddQTE(int type, float posX, float posY, int neededToSucc, float delay, float duration, float dirX, float dirY,
                float newTimeScale);
    bool IsPlaying() const { return phase != Phase::idle; }

    // The steps of `AddQTE`

    void GetQTEType(int type);
    bool SetValue(float posX, float posY, int neededToSucc, float delay, float duration, float dirX, float dirY);
    void QTEEvent(const Action& endAction);

    // For the prompts

    void CreateTouchHit(const Ref<SceneObject>& pattern);
    void SetTouchHitPos(Vec2 screenPoint);
    void SetSlashObject(const Ref<SceneObject>& dragged);
    /// These two answer a place in the world; one far off the screen when there is no such object.
    Vec3 SetSlashEndObject(const Ref<SceneObject>& marker);
    Vec3 SetSlashObjectPos(Vec3 step, bool back);
    void SetSlashSucceedTweenObject(const Ref<SceneObject>& show);
    void MoveBackToOrig();
    Vec2 worldPosToCameraPos(Vec3 worldPosition) const;
    Vec3 cameraPosToWorldPos(Vec2 screenPoint) const;

    // Success

    void Succeed();
    /// Another end for a swipe, which no event uses: the object spins, jolts and shrinks away.
    Routine SSlashSucceed();

    Ref<HUDQTE> currentQTE;

private:
    enum class Phase { idle, running, finishing };
    static const Type description;

    void whenCreated() override;
    void update() override;
    void whenDisabled() override;

    Ref<SceneObject> CreateChild(std::string_view path);
    void AddPrompt(int type);
    void UpdateTouchHit();
    void WindUp();
    void End();
    /// Ends it as it stands, and takes away all that it shows.
    void BreakOff();
    Routine SSucceed();
    Routine SSlashSucceed2();
    /// Where the dragged object is, and moves it, in this object's space.
    Vec3 SlashPlace() const { return object().toLocal(SlashObject->position()); }
    void MoveSlashObject(Vec3 place) { SlashObject->setPosition(object().toWorld(place)); }
    void PutSlashObjectAway();

    Phase phase = Phase::idle;
    Action whenEnded;
    float timeScale = 1;
    List<Ref<HUDQTE>> QTEs;
    Ref<Camera> camera2D;

    Ref<SceneObject> TouchHit, SucceedObj;
    List<Ref<ParticleEmitter>> touchParticles, SucceedParticles;
    double touchHitTimer = 0;
    Ref<SceneObject> SlashObject, SlashEndPosObject, SlashSucceedTween;
    Vec3 SlashObjectOriginPos;
    bool isPlayingSucceed = false, isPlayingSlash = false;
};
