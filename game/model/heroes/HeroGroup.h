#pragma once
#include "game/foundation/Engine.h"

/// One slot of a team.
struct GroupInfo {
    int m_iID = 0; ///< the hero, 0 for none
};

/// A team. A new one has `GROUP_SIZE` empty slots; a loaded or saved one has as many as it was given.
class HeroGroup : public Record {
public:
    static constexpr int GROUP_SIZE = 3;

    explicit HeroGroup(int index = 0);

    int m_iIndex = 0;
    Dictionary<int, GroupInfo> m_Group; ///< by slot, from 0

private:
    static const Type description;
};
