#pragma once
#include "engine/core/Core.h"

namespace engine {

/// A purchase in the desktop's stand-in for a store. The practice server reads this header too, to check receipts.
struct PracticeOrder {
    /// Tells a receipt that was changed or made up from one of the stand-in's. It has no key, and guards no money.
    std::string signature() const { return formatText("{0:x8}", hashOf(concat(id, " pays for ", productId))); }

    std::string id;
    std::string productId; ///< as its store calls it
};

} // namespace engine
