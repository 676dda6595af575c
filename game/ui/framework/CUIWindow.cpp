/*
 * Carries a window through its life: placing, opening tween, hiding, showing, requests, closing
 * and the sounds that go with them. TweenOpen ends in OnUITweenEnd_, which fires onOpen; OnClose
 * silences the window, runs the close actions and lets TweenClose end in the object's destruction.
 * Connecting and m_bClosing decide whether OnClose goes on: Errand objects raise and clear the
 * first, while the second is set once and stays. Hide and Show work as a pair over m_uiList and
 * m_hiddenObjects, and the sound methods share m_fVolume, the music volume to go back to.
 */
#include "game/ui/framework/CUIWindow.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/animation/PoseTweens.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/widgets/Widgets.h"
#include "engine/widgets/layout/Anchor.h"
#include "game/audio/GameSoundManager.h"
#include "game/fx/cameras/ShakeController.h"
#include "game/net/CUIWebService.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/framework/manager/Surroundings.h"
#include "game/ui/framework/screen/WindowScale.h"

DESCRIBE(CUIWindow, TweenAnimation, RemoveOnClose, StopParentBackgroundSound, UISound, UIBackgroundSound, BGMVolume,
         UIVoice, UIRandomVoice, OnUndo, OnClose, RefreshUI, ("optional"), m_CloseButton, ("private"), m_Parent,
         m_Panel, Depth, ShowMask, ShowBackButton, ShowTopFrame, ShowMenu, Has3DObject, Connecting, onOpen, onShow,
         onHide, onDestroy, onSubDestroy, onClose, onNewWindow, m_sPath, m_bHidden, m_bClosing, isTweenOpen,
         isTweenClose, m_iErrands, PlayedSound, PlayedVoice, UISoundPlayer, m_BackgroundSoundPlayer, UIVoicePlayer,
         UIRandomVoicePlayer, m_fVolume, m_uiList, m_hiddenObjects)

namespace {

constexpr float musicFadeSeconds = 1;

Vec3 OpenScale() { return {WindowScale(), WindowScale(), 1}; }

/// What a window lays out before it opens has to fit it as it will stand, up to the screen's edges.
void TakeOpenScale(SceneObject& window) {
    window.setLocalScale(OpenScale());
    for (const Ref<AnchorBase>& anchor : window.allBelow<AnchorBase>()) anchor->apply();
}

/// Switches off the active objects that carry a T, and adds them to the list.
template<class T> void SwitchOffAll(SceneObject& top, List<Ref<SceneObject>>& switchedOff) {
    for (const Ref<T>& each : top.allBelow<T>()) {
        switchedOff.add(&each->object());
        each->object().setActive(false);
    }
}

} // namespace

/// Keeps its window `Connecting`. A request may end without calling any handler, so being dropped ends it too.
class CUIWindow::Errand final : public Object {
public:
    // Errands are counted, so with two requests in flight the first answer takes the count from 2
    // to 1 and the window still can't be closed.
    explicit Errand(CUIWindow& owner) : window(&owner) {
        ++window->m_iErrands;
        window->Connecting = true;
    }
    ~Errand() override { End(); }

    /// Says whether the window is still there.
    bool End() {
        // Both a handler and the destructor come here; isOver lets only the first of them lower
        // the count.
        if (!std::exchange(isOver, true) && --window->m_iErrands == 0) window->Connecting = false;
        return window != nullptr;
    }

    // The errand ends before the handler runs. With no other errand open, the handler finds
    // Connecting cleared and may close the window itself.
    template<class... A> Callback<void(A...)> EndingIn(Callback<void(A...)> handler) {
        return {this, [this, handler](A... arguments) {
                    if (End()) handler.callIfSet(arguments...);
                }};
    }

private:
    const Ref<CUIWindow> window;
    bool isOver = false;
};

void CUIWindow::Place(std::string_view path, int depth) {
    m_sPath = path;
    Depth = depth;
    m_Panel = object().getOrAdd<Panel>();
    m_Panel->setDepth(depth);
    // A page shrinks with the window that it lies in.
    const bool isPage = object().parent() && object().parent()->get<CUIWindow>();
    // Without the tween a window keeps its template's scale, since only PlayTween would bring it
    // to the open scale.
    if (TweenAnimation && !isPage && DesignScreen::IsVeryWide()) TakeOpenScale(object());
    if (m_CloseButton) m_CloseButton->onClick += {this, &CUIWindow::OnCloseButton};
}

void CUIWindow::OnCloseButton() {
    // OnClose refuses a second call by itself, but an override of OnUndo may do other work first,
    // so a tap during the closing tween is dropped here.
    if (!m_bClosing) OnUndo();
}

bool CUIWindow::OnUndo() {
    OnClose();
    return true;
}

// What an earlier call has hidden stays in the lists, or it would never be seen again.
void CUIWindow::Hide() {
    m_bHidden = true;
    onHide();
    for (const Ref<Widget>& widget : object().allBelow<Widget>()) {
        // Only widgets that were on are noted, so Show doesn't turn on one that the screen itself
        // had switched off. A second Hide finds them off and adds none twice.
        if (widget->isEnabled()) m_uiList.add(widget);
        widget->setEnabled(false);
    }
    SwitchOffAll<ParticleEmitter>(object(), m_hiddenObjects);
    SwitchOffAll<MeshRenderer>(object(), m_hiddenObjects);
    StopSounds();
}

void CUIWindow::Show() {
    m_bHidden = false;
    onShow();
    // The lists are emptied as they are read, so the next Hide starts afresh. What has been
    // destroyed in the meantime is skipped.
    for (const Ref<Widget>& widget : std::exchange(m_uiList, {}))
        if (widget) widget->setEnabled(true);
    for (const Ref<SceneObject>& hidden : std::exchange(m_hiddenObjects, {}))
        if (hidden) hidden->setActive(true);
    CUIHint::TakeOver(object());

    if (UIBackgroundSound.empty()) return;
    GameSoundManager& sounds = *GameSoundManager::Instance();
    // Hide has stopped the loop, so it starts again here unless that sound is already playing.
    // m_fVolume keeps the value that PlayUISound_ saved.
    if (!sounds.IsPlaySoundUI(UIBackgroundSound))
        m_BackgroundSoundPlayer = sounds.PlaySoundUI(UIBackgroundSound, 0, true);
    sounds.FadeMusic(musicFadeSeconds, BGMVolume);
}

void CUIWindow::OnClose() {
    // The exchange stands last on purpose: a call refused because of Connecting must not mark the
    // window as closing, or no later call could close it.
    if (Connecting || isDestroyed() || std::exchange(m_bClosing, true)) return;
    WindowStack& windows = TheWindows();
    if (RemoveOnClose) windows.RemoveWindow(this);

    // The touch areas stay, so that a second tap doesn't reach what lies behind.
    for (const Ref<Component>& component : object().allBelow<Component>(Search::includeInactive))
        if (dynamic_cast<PointerListener*>(component.get())) component->setEnabled(false);
    for (const Ref<ParticleEmitter>& effect : object().allBelow<ParticleEmitter>()) effect->object().setActive(false);

    // The window below may want the same sound, and the music at a volume of its own.
    OnUIClose_();
    guarded(concat(GetPath(), " closing"), onClose);
    // Asked only after the close actions, because a window without RemoveOnClose is still on the
    // stack when they begin, and one of them may have opened another window.
    if (windows.getWindowCount() == 0) Surroundings::UncoverLobby();
    TweenClose({this, [this] { object().destroy(); }});
}

void CUIWindow::OnDestroy() {
    // A window that goes with its scene comes here without OnClose, so the loop has to be stopped
    // here too. After a normal close the player has already been let go.
    StopBackgroundSound();
    onDestroy();
}

// A tween stands still on an object that is switched off, and the path would stay taken.
void CUIWindow::whenDisabled() {
    if (m_bClosing && !object().isActive()) object().destroy();
}

void CUIWindow::Request(std::string action, WebService::PostJson params, WebService::ResultHandler onReply,
                        Callback<void(int)> onRefused) {
    // The reply and the refusal share one errand, so whichever comes first ends it for both.
    const Ref<Errand> errand = make<Errand>(*this);
    CUIWebService::Send(std::move(action), std::move(params), errand->EndingIn(onReply), errand->EndingIn(onRefused));
}

Completion CUIWindow::WhileConnecting(const Completion& then) {
    const Ref<Errand> errand = make<Errand>(*this);
    // The wrapper takes a failure handler only when `then` has one, so it doesn't take on failures
    // that nobody would deal with.
    if (!then.HandlesFailure()) return errand->EndingIn(Action(then));
    const Completion::FailureHandler fail{nullptr, [then](const std::string& reason) { then.Fail(reason); }};
    return {errand->EndingIn(Action(then)), errand->EndingIn(fail)};
}

void CUIWindow::TweenOpen(Action onTweenEnd) {
    const auto finish = [this, onTweenEnd] {
        isTweenOpen = false;
        onTweenEnd.callIfSet();
        OnUITweenEnd_();
    };
    isTweenOpen = true;
    if (TweenAnimation) PlayTween({}, OpenScale(), {this, finish});
    else finish();
    // Initialize may already have closed the window, and without a tween so may an action run by
    // finish above. A closing window must not start its sounds, as OnUIClose_ has already stopped
    // them.
    if (!m_bClosing) PlayUISound_();
}

void CUIWindow::TweenClose(Action onTweenEnd) {
    const auto finish = [this, onTweenEnd] {
        isTweenClose = false;
        onTweenEnd.callIfSet();
    };
    isTweenOpen = false;
    isTweenClose = true;
    // It shrinks from the scale it has now: closed halfway through opening, at 0.5 say, it doesn't
    // jump to full size first. On an object that is switched off a tween would never end, so the
    // end action runs at once.
    if (TweenAnimation && object().isActive()) PlayTween(object().localScale(), {}, {this, finish});
    else finish();
}

void CUIWindow::EndTweenScale() {
    // The component may also be driven by a screen through tweenScale, so it is finished only
    // while an opening or closing is marked as running.
    if (const Ref<ScaleTween> tween = object().get<ScaleTween>(); tween && IsTween()) tween->finishNow();
}

Ref<ScaleTween> CUIWindow::tweenScale() const { return object().getOrAdd<ScaleTween>(); }

void CUIWindow::PlayTween(Vec3 from, Vec3 to, Action onEnd) {
    object().setLocalScale(from);
    const Ref<ScaleTween> tween = tweenTo<ScaleTween>(object(), to, tweenSeconds);
    tween->ease = Ease::steepOut;
    tween->finished += onEnd;
}

// The volume is replaced on every call, even when all names are empty, and clamped, so 1.5 becomes
// 1. PlayedSound isn't reset: a new one-off name given after the first has played stays silent.
void CUIWindow::PlayUISound(std::string_view sound, std::string_view background_sound, std::string_view voice,
                            float bgm_volume, bool save_volume) {
    if (!sound.empty()) UISound = sound;
    if (!background_sound.empty()) UIBackgroundSound = background_sound;
    if (!voice.empty()) UIVoice = voice;
    BGMVolume = clamp01(bgm_volume);
    PlayUISound_(save_volume);
}

void CUIWindow::PlayUISound_(bool save_volume) {
    GameSoundManager& sounds = *GameSoundManager::Instance();
    // The mark is set before asking whether the sound is already playing, so a sound skipped for
    // that reason isn't tried again. An empty name leaves the mark unset for a later call.
    if (!UISound.empty() && !std::exchange(PlayedSound, true) && !sounds.IsPlaySoundUI(UISound))
        UISoundPlayer = sounds.PlaySoundUI(UISound);

    if (UIBackgroundSound.empty()) return;
    if (!m_BackgroundSoundPlayer) m_BackgroundSoundPlayer = sounds.PlaySoundUI(UIBackgroundSound, 0, true);
    // Saved before the fade, because StopSounds goes back to it. With the music at 0.8 and
    // BGMVolume at 0.3, 0.8 is kept and the music sinks to 0.3. A repeated call should pass false,
    // or 0.3 would be saved as the volume to return to.
    if (save_volume) m_fVolume = sounds.MusicVolume();
    sounds.FadeMusic(musicFadeSeconds, BGMVolume);
}

void CUIWindow::StopBackgroundSound() { StopAndForget(m_BackgroundSoundPlayer); }

void CUIWindow::OnUITweenEnd_() {
    GameSoundManager& sounds = *GameSoundManager::Instance();
    if (!UIVoice.empty() && !std::exchange(PlayedVoice, true) && !sounds.IsPlaySoundVoice(UIVoice))
        UIVoicePlayer = sounds.PlayVoice(UIVoice);
    if (!UIRandomVoice.empty()) {
        // One line is picked per opening. If it is being spoken already, no other is picked in its
        // place.
        const std::string& line = Random::shared().pick(UIRandomVoice);
        if (!sounds.IsPlaySoundVoice(line)) UIRandomVoicePlayer = sounds.PlayVoice(line);
    }
    onOpen();
}

// A one-off sound whose name a screen has replaced since is left to play to its end.
void CUIWindow::OnUIClose_() {
    // Letting go of the player is what spares the sound, since StopSounds reaches only the players
    // still held. If "a" was played and UISound is now "b", the ids differ and "a" goes on.
    if (UISoundPlayer && UISoundPlayer->audioID != concat(GameSoundManager::UIFolderPath, UISound))
        UISoundPlayer = nullptr;
    if (UIVoicePlayer && UIVoicePlayer->audioID != concat(GameSoundManager::VoiceFolderPath, UIVoice))
        UIVoicePlayer = nullptr;
    StopSounds();
}

void CUIWindow::StopSounds() {
    // The fade has to come before the loop: a held background player is the sign that this window
    // changed the music's volume, and the loop lets go of it.
    if (m_BackgroundSoundPlayer) GameSoundManager::Instance()->FadeMusic(musicFadeSeconds, m_fVolume);
    for (Ref<AudioObject>* player : {&m_BackgroundSoundPlayer, &UISoundPlayer, &UIVoicePlayer, &UIRandomVoicePlayer})
        StopAndForget(*player);
}

void CUIWindow::DoShake(int iMode, float fFadeIn, float fDuration, float fFadeOut, float fAmp, float fFreq) {
    object().getOrAdd<ShakeController>()->DoShake(iMode, fFadeIn, fDuration, fFadeOut, fAmp, fFreq);
}

void CUIWindow::ShakeLoop(int iMode, float fFadeIn, float, float fFadeOut, float fAmp, float fFreq) {
    object().getOrAdd<ShakeController>()->DoShakeLoop(iMode, fFadeIn, fFadeOut, fAmp, fFreq);
}

void CUIWindow::StopShake() {
    object().getOrAdd<ShakeController>()->StopShake();
    // The window is put at its parent's origin, not at the place it had before the shake.
    object().setLocalPosition({});
}

// With a counter that rises by one each frame, it acts at 15, 30 and 35, then at 42, 45 and 48,
// then at every even count from 52 to 60, and from 61 on every frame.
bool CUIWindow::IsPressTimer(int counter) {
    if (counter > 60) return true;
    if (counter > 50) return counter % 2 == 0;
    if (counter > 40) return counter % 3 == 0;
    return counter == 15 || counter == 30 || counter == 35;
}

// With no player, or one destroyed while it waits, the loop ends and onFinished still runs.
Routine CUIWindow::WaitForAnimation(Ref<ClipPlayer> animation, Action onFinished) {
    while (animation && animation->isPlaying()) co_await nextFrame();
    onFinished.callIfSet();
}
