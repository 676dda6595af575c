#pragma once
#include "game/foundation/Engine.h"
#include "game/session/Platforms.h"

namespace AppStore {

/// Something that a platform's store sells. Its answer to a price query fills in the price.
struct Product {
    std::string ID; ///< in the platform's store
    int Num = 0;    ///< the gems that it gives; 1 for a gift pack
    float Price = 0;
    Platforms PaymentType = Platforms::None;
    std::string Icon;
    std::string PriceType;   ///< the currency's code
    std::string PriceString; ///< the price as it is shown
};

} // namespace AppStore
