#pragma once
#include "game/foundation/Engine.h"

class Hero;
namespace Game {
class EnemyInfo;
}

/// What a fighting character is set up from: a hero, or the entry of a monster, a trap or an object.
struct CharCreateData {
    List<int> skillIDs, suitIDs, enchantingSkillIDs;
    Ref<Game::EnemyInfo> EnemyInfo;
    Ref<::Hero> Hero;
    float AttrRate = 1;
};
