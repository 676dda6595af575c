#pragma once
#include "game/foundation/Engine.h"

/// All the gold in the server's plan of a battle, or in a part of it.
inline std::int64_t plannedGold(const Value& plan) {
    if (plan.isMap() && plan.map().contains("itemID"))
        return plan["itemID"].text() == "100" ? plan["Amount"].integer() : 0;
    std::int64_t gold = 0;
    if (plan.isList())
        for (const Value& part : plan.list()) gold += plannedGold(part);
    if (plan.isMap())
        for (const auto& [name, part] : plan.map()) gold += name == "money" ? part.integer() : plannedGold(part);
    return gold;
}
