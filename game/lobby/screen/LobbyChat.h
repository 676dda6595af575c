#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The lobby's end of the chat: the button, the strip with the latest lines, and the loop that keeps asking for more.
class LobbyChat : public Component {
public:
    void SetUp();
    /// Slides the strip out of the bottom menu's way, or back. `onFinish` runs also when another slide takes over.
    void MoveTalk(const Action& onFinish, bool bMoveDown);
    /// The strip is on show.
    bool IsUnfolded() const;

    /// Polls now, and from then on a while after each reply, for as long as the lobby lasts.
    void SyncTalkUseTimer();
    void StopSyncTalk() { tempSyncTalk.stop(); }
    /// Polls, and opens the chat's window with the reply.
    void OnGuildTalkBtn();

    /// The template of the chat's window.
    static std::string_view UITalkPath();
    /// Off, the older window is opened.
    static inline bool bNewTalk = true;

    /// Holds the three below, and is what slides.
    Ref<SceneObject> main_talk_UI;
    Ref<Button> objLobbyTalk, objTalkBtn, objShrinkBtn;

private:
    static const Type description;

    void whenDestroyed() override;
    void Unfold(bool isUnfolded);
    void EndSlide() { std::exchange(m_afterSlide, {}).callIfSet(); }
    void OnSyncTalkUseTimerFinish();
    Routine GuildTalkWait();

    Routine tempSyncTalk, m_talkWait;
    Action m_afterSlide;
};
