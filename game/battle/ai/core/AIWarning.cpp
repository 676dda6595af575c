#include "game/battle/ai/core/AIWarning.h"

#include "game/battle/combat/attributes/AttributeSets.h"

namespace {

bool Threatens(const AIWarningData& warning, Vec3 point) {
    return !warning.IsExpired() && warning.hitShape.InArea(point);
}

} // namespace

void AIWarning::Add(const Data& warning) {
    if (warning.isFlyItem) warningDatas.removeIf([&warning](const Data& kept) { return kept.uID == warning.uID; });
    if (warningDatas.size() == capacity) warningDatas.removeIf([](const Data& kept) { return kept.IsExpired(); });
    if (warningDatas.size() < capacity) warningDatas.add(warning);
}

int AIWarning::Value(Vec3 point) const {
    std::int64_t sum = 0;
    for (const Data& warning : warningDatas)
        if (Threatens(warning, point)) sum += warning.value;
    return LimitedToInt(sum);
}

bool AIWarning::InArea(Vec3 point) const {
    return warningDatas.findIf([point](const Data& warning) { return Threatens(warning, point); });
}

bool AIWarning::InMultipleHitArea(Vec3 point) const {
    return warningDatas.findIf(
        [point](const Data& warning) { return warning.isMultipleHit && Threatens(warning, point); });
}
