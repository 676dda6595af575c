#include "game/fx/effects/GameSFX.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/render/ParticleEmitter.h"
#include "game/battle/characters/actors/ActorTypes.h"
#include "game/battle/characters/animation/AnimationHandler.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/foundation/scene/Layers.h"
#include "game/fx/effects/FakeParentManager.h"
#include "game/fx/effects/SFXPools.h"

DESCRIBE(GameSFX, cantStopNotImmediate, m_DestoryWhenStop, Play, Stop, StopNotImmediate, ("private"), lifeTime, loop,
         state, owner, playSpeed, m_LifeTime, m_ParticleSystems, m_Animations, m_Renderers, setLayer, discarded,
         continuePlay)

namespace {

Ref<ClipState> defaultClipOf(const Ref<ClipPlayer>& player) { return player ? player->defaultState() : nullptr; }

} // namespace

void GameSFX::Init() {
    m_ParticleSystems = object().allBelow<ParticleEmitter>(Search::includeInactive);
    m_Animations = object().allBelow<ClipPlayer>(Search::includeInactive);
    m_Renderers = object().allBelow<Renderer>(Search::includeInactive);
    lifeTime = CalculateLifeTime();
    loop = CheckLoop();
    for (const Ref<ParticleEmitter>& emitter : m_ParticleSystems) emitter->playsAutomatically = false;
}

float GameSFX::CalculateLifeTime() const {
    float longest = 0;
    for (const Ref<ParticleEmitter>& emitter : m_ParticleSystems)
        if (emitter) longest = std::max(longest, emitter->delaySeconds + emitter->durationSeconds);
    for (const Ref<ClipPlayer>& player : m_Animations)
        if (const Ref<ClipState> clip = defaultClipOf(player)) longest = std::max(longest, clip->lengthSeconds());
    return longest;
}

bool GameSFX::CheckLoop() const {
    const auto emitsForEver = [](const Ref<ParticleEmitter>& emitter) { return emitter && emitter->loops; };
    const auto playsForEver = [](const Ref<ClipPlayer>& player) {
        const Ref<ClipState> clip = defaultClipOf(player);
        return clip && clip->wrap == Wrap::loop;
    };
    return m_ParticleSystems.findIf(emitsForEver) || m_Animations.findIf(playsForEver);
}

// Playing and ending

void GameSFX::SetState(EState next) {
    state = next;
    continuePlay = false;
}

void GameSFX::Play() {
    SetState(EState::Playing);
    object().setActive(true);
    ResetPlaySpeed();
    Play_();
    m_LifeTime = lifeTime;
}

void GameSFX::Play_() {
    for (const Ref<ParticleEmitter>& emitter : m_ParticleSystems) {
        if (!emitter) continue;
        emitter->rewind(Emitters::thisOnly);
        emitter->play(Emitters::thisOnly);
    }
    for (const Ref<ClipPlayer>& player : m_Animations) {
        if (!defaultClipOf(player)) continue;
        player->stop();
        player->play();
    }
}

void GameSFX::ContinuePlay() {
    if (state == EState::Playing) Play_();
}

void GameSFX::Stop() {
    if (!CanStop()) return;
    SetState(EState::Stop);
    Stop_();
    StopSFX_();
}

void GameSFX::StopNotImmediate() {
    if (!CanStopNotImmediate()) return;
    SetState(EState::StopNotImmediate);
    Stop_();
}

void GameSFX::Stop_() {
    for (const Ref<ParticleEmitter>& emitter : m_ParticleSystems)
        if (emitter) emitter->stop(Emitters::thisOnly);
    for (const Ref<ClipPlayer>& player : m_Animations)
        if (player) player->stop();
}

void GameSFX::StopSFX_() {
    if (m_DestoryWhenStop) return Discard();
    SetState(EState::None);
    Detach();
    object().setActive(false);
    SFXPools::ParentToFolder(*this);
}

void GameSFX::Discard() {
    discarded = true;
    SetState(EState::None);
    Detach();
    object().setActive(false);
    object().destroy();
}

void GameSFX::update() {
    if (state == EState::StopNotImmediate) {
        if (!HasParticlesInView()) StopSFX_();
    } else if (state == EState::Playing && !loop) {
        m_LifeTime -= Clocks::scaled.delta() * playSpeed;
        if (m_LifeTime > 0) return;
        if (cantStopNotImmediate) Stop();
        else StopNotImmediate();
    }
}

bool GameSFX::HasParticlesInView() const {
    return m_ParticleSystems.findIf(
        [](const Ref<ParticleEmitter>& emitter) { return emitter && emitter->isPlaying() && emitter->isInView(); });
}

void GameSFX::whenDisabled() {
    if (object().isSwitchedOn() && state == EState::Playing) continuePlay = true;
}

void GameSFX::whenEnabled() {
    if (std::exchange(continuePlay, false)) Play_();
}

// The owner

void GameSFX::SetOwner(const Ref<AnimationHandler>& handler) {
    if (owner && handler && owner != handler)
        DebugFight::LogError("Other owner want to use GameSFX that already having Owner");
    owner = handler;
}

void GameSFX::Detach() {
    // Its owner is about to be switched off as a rule. As a child it would freeze there, and play again at his return.
    if (CanStop() && !loop && owner && object().isWithin(owner->object())) object().setParent(nullptr);
    if (loop && state == EState::Playing) SetState(EState::None);
    LeaveOwner();
    if (std::exchange(setLayer, false)) ResetLayer();
}

void GameSFX::LeaveOwner() {
    FakeParentManager::Release(*this);
    if (const Ref<AnimationHandler> former = std::exchange(owner, nullptr)) former->ReleaseSFX(this);
}

void GameSFX::whenDestroyed() { LeaveOwner(); }

// Speed and layers

void GameSFX::SetPlaySpeed(float speed) {
    playSpeed = std::max(speed, 0.f);
    ResetPlaySpeed();
}

void GameSFX::ResetPlaySpeed() {
    for (const Ref<ParticleEmitter>& emitter : m_ParticleSystems)
        if (emitter) emitter->playSpeed = playSpeed;
    for (const Ref<ClipPlayer>& player : m_Animations)
        if (const Ref<ClipState> clip = defaultClipOf(player)) clip->speed = playSpeed;
}

void GameSFX::Setlayer(EICtrlType ownerKind) {
    static const int heroLayer = layerNumber(Layers::PlayerSFX), actorLayer = layerNumber(Layers::ActorSFX);
    if (ownerKind != EICtrlType::Player && ownerKind != EICtrlType::TutorialActor) return;
    Setlayer_(ownerKind == EICtrlType::Player ? heroLayer : actorLayer);
    setLayer = true;
}

void GameSFX::ResetLayer() {
    static const int defaultLayer = layerNumber(Layers::Default);
    Setlayer_(defaultLayer);
}

void GameSFX::Setlayer_(int layer) {
    for (const Ref<Renderer>& renderer : m_Renderers)
        if (renderer) renderer->object().setLayer(layer);
}
