#include "game/model/messages/MailBadges.h"

#include "game/model/Feedback.h"
#include "game/model/player/PlayerMessages.h"

void ReloadMailBadges() {
    The<PlayerMessages>().LoadMailBox([] {
        Badges::Refresh(HintType::eMail);
        Badges::Refresh(HintType::eSubTopContronl);
    });
}
