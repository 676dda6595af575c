#include "game/lobby/screen/LobbyChat.h"

#include "engine/animation/PoseTweens.h"
#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/player/Player.h"
#include "game/ui/screens/chat/TalkRows.h"
#include "game/ui/screens/chat/UIGuildTalk.h"

DESCRIBE(LobbyChat, main_talk_UI, objLobbyTalk, objTalkBtn, objShrinkBtn, ("private"), tempSyncTalk, m_talkWait,
         m_afterSlide)

void LobbyChat::SetUp() {
    objShrinkBtn->onClick += {this, [this] { Unfold(false); }};
    // It also brings back a strip that the player has folded.
    const auto showStrip = [this] { Unfold(TheTables().IsVersionEnable(VersionControl::GuildTalk)); };
    objTalkBtn->onClick += {this, showStrip};
    objTalkBtn->onClick += {this, &LobbyChat::OnGuildTalkBtn};
    objLobbyTalk->onClick += {this, &LobbyChat::OnGuildTalkBtn};
    showStrip();
    TheGuild().TalkFast = false;
    ThePlayer().TalkInformation->CheckTalkHint({});
}

void LobbyChat::whenDestroyed() {
    StopSyncTalk();
    m_talkWait.stop();
}

std::string_view LobbyChat::UITalkPath() { return bNewTalk ? UIGuildTalk_2::Path : UIGuildTalk::Path; }

void LobbyChat::OnGuildTalkBtn() {
    ThePlayer().TalkInformation->GetTalk(true, false);
    if (TheGuild().TalkFast) return;
    // Not through `run`, since the chat's window hides the lobby.
    m_talkWait = GuildTalkWait();
    m_talkWait.start();
}

Routine LobbyChat::GuildTalkWait() {
    TheGuild().TalkFast = true;
    co_await seconds(3);
    TheGuild().TalkFast = false;
}

void LobbyChat::SyncTalkUseTimer() {
    TalkManager& talk = *ThePlayer().TalkInformation;
    talk.onFinished.set({this, &LobbyChat::OnSyncTalkUseTimerFinish});
    talk.SyncTalkNow();
}

void LobbyChat::OnSyncTalkUseTimerFinish() {
    StopSyncTalk();
    // The lobby may be hidden behind a window, and the polling goes on all the same.
    tempSyncTalk = ThePlayer().TalkInformation->SyncTalkUseTimer();
    tempSyncTalk.start();
    objLobbyTalk->object().get<UITalkLobby>()->setAllInfo();
}

bool LobbyChat::IsUnfolded() const { return objLobbyTalk->object().isSwitchedOn(); }

void LobbyChat::Unfold(bool isUnfolded) {
    objLobbyTalk->object().setActive(isUnfolded);
    objShrinkBtn->object().setActive(isUnfolded);
}

void LobbyChat::MoveTalk(const Action& onFinish, bool bMoveDown) {
    constexpr Vec3 up{0, -110, 0}, down{0, -205, 0};
    constexpr float slideSeconds = 0.1f;
    EndSlide();
    m_afterSlide = onFinish;
    tweenTo<PositionTween>(*main_talk_UI, bMoveDown ? down : up, slideSeconds)->finished +=
        {this, &LobbyChat::EndSlide};
}
