#pragma once
#include "game/foundation/time/DateTime.h"

/// How often each hero has been used in one system of the game.
class HeroLimitRecord : public Record {
public:
    /// One hero's entry.
    struct HeroLimit {
        HeroLimit() = default;
        explicit HeroLimit(const ValueMap& dict);

        int m_iHeroID = 0;
        int m_iCount = 0;
        DateTime m_Timer;
    };

    /// `heroes` has an entry for each hero id. What is malformed is logged and left out.
    HeroLimitRecord(std::string system, const ValueMap& heroes);

    std::string m_sSystem;
    Dictionary<int, HeroLimit> m_dictHeroLimit;

private:
    static const Type description;
};
