#pragma once
#include "game/battle/ai/core/AIWarningData.h"

/// The blows that one AI has been warned of. Expired ones count for nothing, and go only when their room is needed.
class AIWarning {
public:
    using Data = AIWarningData;
    static constexpr int capacity = 16;

    AIWarning() { warningDatas.reserve(capacity); }

    /// A projectile's warning replaces its earlier one. A warning for which there is no room is dropped.
    void Add(const Data& warning);
    /// The threats that cover the point, added up.
    int Value(Vec3 point) const;
    bool InArea(Vec3 point) const;
    bool InMultipleHitArea(Vec3 point) const;

private:
    List<Data> warningDatas;
};
