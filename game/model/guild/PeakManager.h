#pragma once
#include "game/foundation/Completion.h"

class CJsonValue;

/// The contest of the player's guild with another one, on three positions: 0 up, 1 middle, 2 down. No screen leads to
/// it, and the practice server holds none.
class PeakManager : public Record {
public:
    struct EnemyInfo {
        bool m_bExit = false; ///< the contest runs, and no opponent was found
        std::string m_sServerName, m_sGuildName, m_sGuildIcon, m_sGuildRank;
        int m_iGuildMemberCount = 0;
        Dictionary<int, int> m_PositionScore;
    };

    void LoadMain(const Completion& onFinished);
    void SignUp(const Completion& onFinished);
    void SetHero(const List<int>& upHeroList, const List<int>& middleHeroList, const List<int>& downHeroList,
                 const Completion& onFinished);
    void Fight(int heroID, const Completion& onFinished);
    void FightResult(int heroID, int score, const Completion& onFinished);

    bool m_bSignUp = false;
    EnemyInfo m_EnemyInfo;
    Dictionary<int, int> m_PositionScore;      ///< the own guild's
    Dictionary<int, List<int>> m_HeroPosition; ///< the heroes placed on each
    List<int> m_HeroRecord;                    ///< the heroes who have fought

private:
    void ReadMain(const CJsonValue& reply);
    void ReadContest(const CJsonValue& contest);
};
