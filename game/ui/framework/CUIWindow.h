#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Completion.h"
#include "game/net/WebTypes.h"

namespace engine {
class ClipPlayer;
class ScaleTween;
} // namespace engine

class AudioObject;

/// Base of every screen, pop-up and dialog: the component at the top of a window's template. docs/style.md walks
/// through one.
///
///     class UIRename : public CUIWindow {
///     public:
///         static constexpr std::string_view Path = "UILocal/Prefabs/UIRename";
///         void Initialize() override;
///     };
///     TheWindows().ShowWindow<UIRename>(ShowWindowParam::eMask);
///
/// Its life: `Initialize`, the opening tween, `onOpen`; any number of `Hide` and `Show`; `OnClose`, which takes it off
/// the stack; the closing tween; `OnDestroy`. One that goes with its scene only has `OnDestroy`.
class CUIWindow : public Component {
public:
    static constexpr float tweenSeconds = 0.3f;

    /// Once, when it is on the stack and before its opening tween. It may close the window.
    virtual void Initialize() {}
    /// What the manager knows it by: the path that it was opened under.
    virtual std::string GetPath() const { return m_sPath; }
    /// The back key, the back button and its own close button. Says whether it was handled; by default it closes.
    virtual bool OnUndo();
    virtual int GetUIDepth() const { return Depth; }
    virtual int GetMaskDepth() const { return GetUIDepth() - 1; }
    virtual void RefreshUI() {}

    /// It stays on the stack, unseen and silent, until `Show`; the manager calls that when the window above closes.
    virtual void Hide();
    virtual void Show();
    bool IsHidden() const { return m_bHidden; }
    /// It is on top, and a window that lay above it has been destroyed.
    virtual void OnSubWindowDestroy() { onSubDestroy(); }
    /// Does nothing while `Connecting` is set, or a second time. From here on its controls are deaf.
    virtual void OnClose();
    /// An override calls it.
    virtual void OnDestroy();
    bool Closing() const { return m_bClosing; }

    // Requests

    /// Sends a request with the overlay and the reconnect prompt, and is `Connecting` until it has ended in any way.
    /// Nothing is sent while that action is in flight, and no handler runs once the window has been destroyed.
    /// `onRefused` gets the error's id when the player has confirmed its message.
    void Request(std::string action, WebService::PostJson params, WebService::ResultHandler onReply = {},
                 Callback<void(int errorId)> onRefused = {});
    /// The same for a request that the model sends: it is `Connecting` until the answer is completed or dropped.
    ///
    ///     TheRelics().BreakRelic(id, WhileConnecting({this, &UIRelicEquip::OnUsedUp}));
    Completion WhileConnecting(const Completion& then = {});

    // Tweens. They follow the real clock.

    /// `onTweenEnd` and `onOpen` don't run when the window is closed before the tween is over.
    void TweenOpen(Action onTweenEnd = {});
    void TweenClose(Action onTweenEnd);
    /// Takes a running tween to its end at once.
    void EndTweenScale();
    bool IsTweenOpen() const { return isTweenOpen; }
    bool IsTweenClose() const { return isTweenClose; }
    bool IsTween() const { return isTweenOpen || isTweenClose; }
    void SetIsTweenOpen(bool runs) { isTweenOpen = runs; }
    void SetIsTweenClose(bool runs) { isTweenClose = runs; }
    /// Added when missing.
    Ref<ScaleTween> tweenScale() const;

    // Sound

    /// An empty name keeps the one that it has.
    void PlayUISound(std::string_view sound, std::string_view background_sound, std::string_view voice,
                     float bgm_volume, bool save_volume = true);
    void PlayUISound_(bool save_volume = true);
    /// Leaves the music's volume as it is.
    void StopBackgroundSound();

    // Helpers for screens

    void DoShake(int iMode = 3, float fFadeIn = 0, float fDuration = 0.3f, float fFadeOut = 0, float fAmp = 0.01f,
                 float fFreq = 0.01f);
    void ShakeLoop(int iMode = 3, float fFadeIn = 0, float fDuration = 0.3f, float fFadeOut = 0, float fAmp = 0.01f,
                   float fFreq = 0.01f);
    void StopShake();
    /// Whether a button that has been held for that many frames acts again: ever more often.
    static bool IsPressTimer(int counter);
    Routine WaitForAnimation(Ref<ClipPlayer> animation, Action onFinished);

    // What a template may set

    /// Acts as the back key. It binds to the kit's "CloseButton".
    Ref<Button> m_CloseButton;
    bool TweenAnimation = true;
    /// It leaves the stack before any close action runs, and its path may be opened again at once.
    bool RemoveOnClose = false;
    bool StopParentBackgroundSound = false;
    /// Played once as it opens, and looped while it shows, with the music at `BGMVolume`.
    std::string UISound, UIBackgroundSound;
    float BGMVolume = 1;
    /// Spoken when it has opened: the one, and one of the others.
    std::string UIVoice;
    List<std::string> UIRandomVoice;

    // What the manager sets before `Initialize`

    /// The window below it.
    Ref<CUIWindow> m_Parent;
    Ref<Panel> m_Panel;
    int Depth = 0;
    bool ShowMask = true, ShowBackButton = true, ShowTopFrame = true, ShowMenu = true, Has3DObject = false;

    /// While it is set the window can't be closed.
    bool Connecting = false;

    Event<void()> onOpen, onShow, onHide, onDestroy, onSubDestroy;
    /// Those added by `Initialize` run while it is still on the stack, later ones when it has left.
    Event<void()> onClose;
    /// Another window is about to open on top of it.
    Event<void()> onNewWindow;

protected:
    void whenDisabled() override;

private:
    friend class CUITabWindow;
    friend class WindowStack;
    class Errand;
    static const Type description;

    void whenDestroyed() final { OnDestroy(); }

    /// Makes it the window of that path and depth, ready for `Initialize`.
    void Place(std::string_view path, int depth);
    void OnCloseButton();
    void PlayTween(Vec3 from, Vec3 to, Action onEnd);
    void OnUITweenEnd_();
    void OnUIClose_();
    void StopSounds();

    std::string m_sPath;
    bool m_bHidden = false, m_bClosing = false, isTweenOpen = false, isTweenClose = false;
    int m_iErrands = 0;

    bool PlayedSound = false, PlayedVoice = false;
    Ref<AudioObject> UISoundPlayer, m_BackgroundSoundPlayer, UIVoicePlayer, UIRandomVoicePlayer;
    float m_fVolume = 1; ///< the music's, from before the background sound

    // What `Hide` has switched off
    List<Ref<Widget>> m_uiList;
    List<Ref<SceneObject>> m_hiddenObjects;
};
