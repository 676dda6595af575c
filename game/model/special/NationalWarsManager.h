#pragma once
#include "game/foundation/Completion.h"

class Hero;

/// A place of the map.
// Unfinished: only its defenders; none is loaded yet.
class NationalWarsPlace : public Record {
public:
    struct HeroData {
        int m_iPower = 0;
    };

    List<Ref<Hero>> heroList;
    Dictionary<int, HeroData> heroDataDict; ///< by hero id
};

/// The player's part in the war for the places of the map.
class NationalWarsManager : public Record {
public:
    /// Lets the player choose the defenders, and reports the fight for the challenged place.
    // Unfinished: no place can be challenged yet, so there is never one to report.
    void ChallengeResult(bool /*win*/, const Completion& onFinished) { onFinished.Fail("no place is challenged"); }

    List<Ref<Hero>> placeHeroUse;  ///< the heroes who hold a place
    int challengePlaceID = 0;      ///< of the last challenge that the server accepted
    List<int> tempFightHeroIDList; ///< the team that it was sent with
};
