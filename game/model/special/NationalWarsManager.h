#pragma once
#include "game/foundation/Engine.h"

class Hero;

/// The player's part in the war for the places of the map.
class NationalWarsManager : public Record {
public:
    List<Ref<Hero>> placeHeroUse;  ///< the heroes who hold a place
    int challengePlaceID = 0;      ///< of the last challenge that the server accepted
    List<int> tempFightHeroIDList; ///< the team that it was sent with
};
