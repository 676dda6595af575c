#pragma once
// What the sources of `Influence` share; nobody else needs it.
#include "game/battle/characters/actors/IController.h"
#include "game/battle/combat/formulas/DamageData.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/foundation/containers/MDictionary.h"

/// The lists that a blow works with. They are kept between blows, empty, so that they keep their room: from the start
/// that for a blow into the thickest crowd.
struct BlowScratch : Object {
    static constexpr int KindCount = static_cast<int>(Influence::ETargetsType::Count);

    static constexpr int LargestCrowd = 128;

    BlowScratch();

    void Clear();

    /// Those of each kind who stand in the area; searched when the first effect asks.
    std::array<ActorList, KindCount> inArea;
    std::array<bool, KindCount> alreadySelected{};
    /// Those of the effect at hand. It is a copy, so that deaths and summonings don't disturb a walk over it.
    ActorList targets;
    MExtensions::MDictionary<Ref<IController>, DamageData> damageDataMap{LargestCrowd};
};

/// One hit event of one skill, while it is being carried out.
struct Blow {
    const BscFrameData& event;
    const Ref<SceneObject> place;
    const ActorList* flyItemTargets;
    const CharacterAttribute& attacker;
    BlowScratch& lists;

    // What it has come to so far
    int damage = 0, kills = 0, hits = 0, stolenHP = 0;
    bool critical = false;
};

template<class F> void Influence::ForEachOfTargetType(int targetType, Walk walk, F visit) {
    const auto placeOf = [walk](int step, int count) { return walk == Walk::forward ? step : count - 1 - step; };
    const std::span<const ETargetsType> kinds = GetETargetsTypes(targetType);
    for (int k = 0, kindCount = static_cast<int>(kinds.size()); k < kindCount; ++k) {
        const ActorList& actors = EGetTargets(kinds[placeOf(k, kindCount)]);
        for (int i = 0, count = actors.size(); i < count; ++i) {
            const Ref<IController> actor = actors.valueOr(placeOf(i, count));
            if (const Ref<Influence> influence = actor ? actor->Influence() : nullptr) visit(*actor, *influence);
        }
    }
}
