#include "game/lobby/screen/LobbyChat.h"

#include "engine/animation/PoseTweens.h"
#include "engine/widgets/Widgets.h"

DESCRIBE(LobbyChat, main_talk_UI, objLobbyTalk, objTalkBtn, objShrinkBtn, ("private"), m_afterSlide)

void LobbyChat::SetUp() {
    objShrinkBtn->onClick += {this, [this] { Unfold(false); }};
    Unfold(false);
}

bool LobbyChat::IsUnfolded() const { return objLobbyTalk->object().isSwitchedOn(); }

void LobbyChat::Unfold(bool isUnfolded) {
    objLobbyTalk->object().setActive(isUnfolded);
    objShrinkBtn->object().setActive(isUnfolded);
    objTalkBtn->object().setActive(!isUnfolded);
}

void LobbyChat::MoveTalk(const Action& onFinish, bool bMoveDown) {
    constexpr Vec3 up{0, -110, 0}, down{0, -205, 0};
    constexpr float slideSeconds = 0.1f;
    EndSlide();
    m_afterSlide = onFinish;
    tweenTo<PositionTween>(*main_talk_UI, bMoveDown ? down : up, slideSeconds)->finished +=
        {this, &LobbyChat::EndSlide};
}
