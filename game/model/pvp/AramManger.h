#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// The rest of a hero who has fought in an ARAM battle.
class AramHero : public Record {
public:
    AramHero(int heroID, int uses, double secondsLeft);

    /// 0 or less once the hero is free.
    std::int64_t getSeconds() const;
    /// The whole rest, which grows with each use.
    std::int64_t getTotalSeconds() const;

    int HeroID;
    int count;
    DateTime UnLockTime; ///< UTC
};

/// What the login brings for the lane modes: the heroes who rest, the last ranked battles, and the best three of both
/// ladders. The ranked lanes and the guild's count a hero's rests apart. Opponents are found by `AramMatch`. The lanes
/// of the story are ordinary levels, whose heroes need no rest.
class AramManger : public Record {
public:
    void LoginAramInfo(const Completion& onLoaded);
    /// Keeps the first three rows of a ladder.
    void SetPodium(ValueList ranking, bool ofGuild);
    /// For the quests. The server counts the league with each status that it sends, whichever lanes it was for.
    static void CountLeague(const CJsonValue& rankedStatus);
    /// Frees every hero.
    void DateReset();

    /// Counts a battle of that hero, who then rests the longer the more it has had today.
    void StartRest(int heroID, bool ofGuild);

    /// The story levels, and those of them that the player may enter.
    static List<int> GetLevelList();
    static List<int> GetOpenList();

    Dictionary<int, Ref<AramHero>> aramRankHeroDict;
    Dictionary<int, Ref<AramHero>> aramGuildHeroDict;
    /// The ranked battles up to the login, as the server sent them.
    ValueList aramNormalLog;
    /// The three best, as the server sent them; an empty map for a place that nobody holds.
    ValueList aramNormalRanking, aramGuildRanking;

private:
    void Read(const CJsonValue& reply);
};
