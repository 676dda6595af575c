#include "game/ui/screens/menu/topbar/StaminaInfo.h"

#include "engine/widgets/Widgets.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/player/MainPlayer.h"
#include "game/rules/StaminaOffer.h"

DESCRIBE(StaminaInfo, buyCount, point, fullpoint, RefreshTimers)

void StaminaInfo::Initialize() {
    const StaminaOffer offer = ThePlayer().NextStaminaOffer();
    buyCount->setText(concat(offer.totalcount - offer.count, " / ", offer.totalcount));
    RefreshTimers();
    callRepeatedly("RefreshTimers", 1, 1);
}

void StaminaInfo::RefreshTimers() {
    MainPlayer& player = ThePlayer();
    point->setText(ClockText(player.StaminaCountDown()));
    fullpoint->setText(ClockText(player.AllStaminaCountDown()));
}
