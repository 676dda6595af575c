#include "game/model/messages/MailBadges.h"

#include "game/model/Feedback.h"
#include "game/model/player/MainPlayer.h"

void ReloadMailBadges() {
    ThePlayer().LoadMailBox([] {
        Badges::Refresh(HintType::eMail);
        Badges::Refresh(HintType::eSubTopContronl);
    });
}
