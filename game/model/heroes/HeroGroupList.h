#pragma once
#include "game/foundation/Completion.h"
#include "game/model/heroes/HeroGroup.h"

class CJsonValue;

/// The teams that the server keeps for the player. Every mode has a team index of its own.
class HeroGroupList : public Record {
public:
    void LoadHeroGroupList(const Completion& onLoaded = {});
    /// `heroes` are ids by slot, 0 for none. Those slots change once the server agrees, and the others stay.
    void SetHeroGroup(int index, const Dictionary<int, int>& heroes, const Completion& onFinished = {});

    Dictionary<int, Ref<HeroGroup>> m_GroupList; ///< by team index

private:
    static const Type description;

    Result<> ReadGroups(const CJsonValue& reply);
};
