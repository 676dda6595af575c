#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;
class Hero;

/// A rune mine.
class Mine : public Record {
public:
    /// The seconds of mining that are left; 0 when it is over or never began.
    int MineTimeCountDown() const;

    bool m_bUsing = false;
    DateTime m_UseTime; ///< when mining began, in UTC
    int m_iTeamPower = 0;
    int m_iMineTime = 0; ///< seconds in all
};

/// The mine that is the player's alone.
class MinePerson : public Mine {
public:
    explicit MinePerson(const CJsonValue& entry);
};

/// A mine that players take from each other.
// Unfinished: only its defenders; none is loaded yet.
class MineWorld : public Mine {
public:
    List<Ref<Hero>> m_Heros; ///< each with its power in `m_iTempPower`
};

/// The player's rune mines.
class MineManager : public Record {
public:
    void LoadMinePerson(const Completion& onFinished);
    /// Reports the fight for a mine of the world.
    // Unfinished: the world's mines aren't loaded yet, so there is never one to report.
    void ChallengeMineResult(bool /*win*/, const Completion& onFinished) { onFinished.Fail("no mine is challenged"); }
    /// The seconds that a team of that power mines.
    static int MineTime(int teamPower);
    /// The seconds for which the hero still rests from mining.
    int GetHeroCD(int heroID) const;

    List<Ref<Hero>> m_MineWorldHeroUse; ///< the heroes who hold a mine of the world
    Ref<MinePerson> m_MinePerson;       ///< none until the server has told of it
    Dictionary<int, DateTime> m_HeroCD; ///< when each hero last went mining, in UTC

private:
    void Read(const CJsonValue& reply);
};
