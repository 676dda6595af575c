#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The lobby's end of the chat: the button, the strip with the latest lines, and the loop that keeps asking for more.
// Unfinished: the chat's model and ticker, which open the window and do the polling.
class LobbyChat : public Component {
public:
    void SetUp();
    /// Slides the strip out of the bottom menu's way, or back. `onFinish` runs also when another slide takes over.
    void MoveTalk(const Action& onFinish, bool bMoveDown);
    /// The strip is on show.
    bool IsUnfolded() const;

    void SyncTalkUseTimer() {}

    /// Holds the three below, and is what slides.
    Ref<SceneObject> main_talk_UI;
    Ref<Button> objLobbyTalk, objTalkBtn, objShrinkBtn;

private:
    static const Type description;

    void Unfold(bool isUnfolded);
    void EndSlide() { std::exchange(m_afterSlide, {}).callIfSet(); }

    Action m_afterSlide;
};
