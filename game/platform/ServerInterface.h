#pragma once
#include "game/foundation/Engine.h"

/// What the app's own package knows.
class ServerInterface {
public:
    /// Two to four numbers joined by dots: the package's version on Android, elsewhere "1.0.0".
    static std::string Version();

    /// The hooks of a store that this build doesn't sell through; they do nothing. The ids are joined by "@".
    static void QueryProduct(std::string_view /*productIds*/) {}
    static void PurchaseItem(std::string_view /*productId*/) {}
};
