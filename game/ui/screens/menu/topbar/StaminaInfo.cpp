#include "game/ui/screens/menu/topbar/StaminaInfo.h"

#include "engine/widgets/Widgets.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/rules/StaminaOffer.h"

DESCRIBE(StaminaInfo, buyCount, point, fullpoint, RefreshTimers)

void StaminaInfo::Initialize() {
    const StaminaOffer offer = The<PlayerResources>().NextStaminaOffer();
    buyCount->setText(concat(offer.totalcount - offer.count, " / ", offer.totalcount));
    RefreshTimers();
    callRepeatedly("RefreshTimers", 1, 1);
}

void StaminaInfo::RefreshTimers() {
    PlayerResources& resources = The<PlayerResources>();
    point->setText(ClockText(resources.StaminaCountDown()));
    fullpoint->setText(ClockText(resources.AllStaminaCountDown()));
}
