#pragma once
#include "game/model/special/NationalWarsPlace.h"
#include "game/rules/NationalWarsRules.h"

class PlaceLog : public Holding::Log {
public:
    explicit PlaceLog(const CJsonValue& entry);

    int PlaceID = 0;
};

/// The war for the places of the map. A free place is simply occupied, a held one is won in a battle against its
/// defenders, and who holds all places of an area is its king.
///
/// Only a won battle is reported. While a challenge is open the local settings keep a mark, and a lobby that finds
/// the mark, after a defeat or after the app was ended, tells the server that the fight is over.
class NationalWarsManager : public Record {
public:
    /// Loads the places.
    void GetNationaWarsData(const Completion& ac);
    void GetPlaceLog(const Completion& onFinished);

    /// 0 for a free place.
    std::int64_t CheckOwnerID(int index) const;
    bool IsOwnerSame(int startPlaceNum, int placeCount) const;
    /// A place of the area's king; none while it has no king.
    Ref<NationalWarsPlace> SeatOfKing(int area) const;
    /// The king's name for each area, or the empty text.
    List<std::string> GetAreaOwnerList() const;

    /// Lets the player choose the defenders, and then reports. It lies with the windows of the mode.
    void ChallengeResult(bool win, const Completion& onFinished);
    /// Reports the fight for the challenged place, with the team as it is.
    void ReportChallenge(bool win, const Completion& onFinished);

    // The mark

    static void SetFightingPlayerPrefs(int placeID);
    /// Closes the marked fight, if there is one.
    static void GetFightingPlayerPrefs();
    static void ClearFightingPlayerPrefs();
    static void ClearChallengeResult(int placeID);

    Dictionary<int, Ref<NationalWarsPlace>> nationalWarsDict; ///< by id; empty until the first load, then complete
    List<Ref<Hero>> placeHeroUse;                             ///< the heroes who hold a place
    int challengePlaceID = 0;                                 ///< of the last challenge that the server accepted
    List<int> tempFightHeroIDList;                            ///< the team that the last one was sent with
    List<Ref<PlaceLog>> placeLogList;

private:
    void ReadPlaces(const CJsonValue& reply);
};
