#include "game/ui/screens/menu/topbar/StaminaInfo.h"

#include "engine/widgets/Widgets.h"
#include "game/model/player/MainPlayer.h"
#include "game/rules/StaminaOffer.h"

DESCRIBE(StaminaInfo, buyCount, point, fullpoint, RefreshTimers)

namespace {

std::string AsClock(int seconds) {
    const TimeSpan span = TimeSpan::fromSeconds(seconds);
    return formatText("{0:D2}:{1:D2}:{2:D2}", span.hours(), span.minutes(), span.seconds());
}

} // namespace

void StaminaInfo::Initialize() {
    const StaminaOffer offer = ThePlayer().NextStaminaOffer();
    buyCount->setText(concat(offer.totalcount - offer.count, " / ", offer.totalcount));
    RefreshTimers();
    callRepeatedly("RefreshTimers", 1, 1);
}

void StaminaInfo::RefreshTimers() {
    MainPlayer& player = ThePlayer();
    point->setText(AsClock(player.StaminaCountDown()));
    fullpoint->setText(AsClock(player.AllStaminaCountDown()));
}
