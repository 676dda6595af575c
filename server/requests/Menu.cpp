#include "game/rules/StaminaOffer.h"
#include "server/Ledger.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"

namespace server::menu {

namespace {

Value buyStamina(Call& call) {
    const int count = todayOf(call).add("recoveryStaminaCount", 1);
    const StaminaOffer offer = StaminaOffer::After(count - 1, vipLevel(call), tables());
    if (!offer.IsAllowed()) refuse(noPlaysLeft);
    expectPurchase(call.integer("times"), offer.buy_stamina_time);
    if (resourceOf(call, Resource::stamina).amount + offer.gain > setting("MaxStamina")) refuse(staminaFull);

    take(call, ItemIds::gem, offer.cost);
    reportUse(call, QuestSystem::BuyStamina);
    changeResource(call, Resource::stamina, offer.gain);
    return withGems(call, withResource(call, Resource::stamina, {{"count", count}}));
}

Value toggleHiddenVip(Call& call) {
    const Sheet profile = profileOf(call);
    profile["HideVIP"] = profile.number("HideVIP") == 0 ? 1 : 0;
    return ValueMap{{"State", profile.number("HideVIP")}};
}

const Routes routes{{"player/buystamina", buyStamina}, {"player/usehidevip", toggleHiddenVip}};

} // namespace

} // namespace server::menu
