#include "game/ui/screens/shops/gacha/GachaTexts.h"

#include "engine/widgets/text/Translations.h"
#include "game/assets/localization/FillText.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/player/PlayerCounters.h"
#include "game/model/player/money/PlayerShops.h"
#include "game/model/shops/GachaDraw.h"
#include "game/ui/framework/manager/RichText.h"
#include "game/ui/screens/shops/ShopPrompts.h"

namespace GachaTexts {

std::string Price(const GachaKind& kind) {
    return GachaDraw::IsFree(kind) ? Translations::text("UI90011") : concat(GachaDraw::PriceOf(kind));
}

std::string FreeDrawTimer(GachaType type, std::string_view coinDueKey) {
    const PlayerShops& shops = The<PlayerShops>();
    if (type == GachaType::Coin)
        return ShopPrompts::FreeDrawsText(The<PlayerCounters>().gachaFree(), PlayerShops::getGachafreeCount(),
                                          shops.NormalGachaCountDown(), coinDueKey);
    const int seconds = shops.GemGachaCountDown();
    if (seconds <= 0) return RichText::greenlb + Translations::text("UI90012");
    return FillText("UI90007", {{"%hour", seconds / 3600}, {"%time", MinutesAndSeconds(seconds % 3600)}});
}

std::string Guarantee() {
    const int draws = GachaDraw::getSureCount();
    if (draws < 1) return "";
    return draws == 1 ? Translations::text("UI90035") : FillText("UI90034", {{"%count", draws}});
}

} // namespace GachaTexts
