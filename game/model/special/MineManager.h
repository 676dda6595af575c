#pragma once
#include "game/model/special/Mine.h"

class MineLog : public Holding::Log {
public:
    explicit MineLog(const CJsonValue& entry);

    int Index = 0; ///< the mine's id
};

/// The player's rune mines: the own one, and the three of the world that the server offers. docs/realms.md tells how
/// they are won and lost.
///
/// The login loads only the own mine. The world's change hands at any time, so they are loaded for their window each
/// time that it opens, and again after a request has failed. They are known by their place in that offer, from 1. One
/// that was taken from the player keeps its place until what had been dug up is collected.
class MineManager : public Record {
public:
    enum class WorldMineType { Rune = 1, Money, Exp };

    /// The seconds that a team of that power mines.
    static int MineTime(int teamPower) { return MinePerson::MineTime(teamPower); }
    static WorldMineType GetMineType(int id);
    /// The seconds for which the hero still rests from the own mine.
    int GetHeroCD(int heroID) const;
    /// Another player has taken the player's mine of that index, and what was dug up until then waits.
    bool IsMineRob(int index) const { return m_RobList.valueOr(index); }
    bool IsAllWorldMineOwner() const;

    void LoadMinePerson(const Completion& onFinished);
    /// With `refresh`, the server offers other mines in the place of those that aren't the player's.
    void RefreshMineWorld(const Completion& onFinished, bool refresh);
    void GetRobReward(int index, const Completion& onFinished);
    void GetMineLog(const Completion& onFinished);
    void ChallengeMine(int index, const Completion& onFinished);
    /// Reports the fight for the mine that was challenged last.
    void ChallengeMineResult(bool win, const Completion& onFinished);
    /// For a mine of the world that has changed hands.
    void ListHeroesInUse();

    Ref<MinePerson> m_MinePerson;                ///< none until the account is loaded
    Dictionary<int, DateTime> m_HeroCD;          ///< when each hero last went mining, in UTC
    Dictionary<int, Ref<MineWorld>> m_MineWorld; ///< by index, from 1
    List<Ref<Hero>> m_MineWorldHeroUse;          ///< the heroes who hold one of these
    int m_iChallengeIndex = 0;
    List<Ref<MineLog>> m_MineLogList;

    Dictionary<int, bool> m_RobList; ///< by index
    /// By the index less one. Each item is a single piece, and those for the highest level come first.
    Dictionary<int, int> m_RobCoin;
    Dictionary<int, List<Ref<Item>>> m_RobItems;

private:
    void ReadPerson(const CJsonValue& reply);
    void ReadWorld(const CJsonValue& reply);
    void ReadRobbery(int index, const std::string& text);
};
