#pragma once
#include "game/foundation/Completion.h"
#include "game/model/special/Holding.h"

/// A place on the map of the national wars. The player's team for it is the saved team `NationalWars`.
class NationalWarsPlace : public Record {
public:
    using HeroData = Holding::HeroData;
    /// Whose it is, as the player sees it.
    enum class Holder { others = 1, me, sameGuild, empty };

    /// A free one.
    explicit NationalWarsPlace(int id = 0) : id(id) {}
    NationalWarsPlace(int id, const CJsonValue& record);

    static std::string NameOf(int placeID);
    Holder HeldBy() const;

    /// The battle begins when the server agrees.
    void ChallengePlace(const Completion& onFinished);
    /// Reports a battle's outcome or, with `isEmpty`, moves into a free place. The team stays as its defenders.
    void ChallengePlaceResult(bool win, bool isEmpty, const Completion& onFinished);
    /// Shows the player as its holder until the places are loaded again.
    void SetPlaceToMe();

    int id = 0;
    std::int64_t ownerID = 0; ///< 0 while it is free
    std::string ownerName, guildName;
    int ownerLevel = 0, ownerIconHero = 0, ownerGuildID = 0;
    DateTime useTime, endTime; ///< when the team came and when it leaves, by the server's calendar
    int teamPower = 0;
    List<Ref<Hero>> heroList;
    Dictionary<int, HeroData> heroDataDict; ///< by hero id

private:
    Result<> ReadChallenge(const CJsonValue& reply);
};
