#include "game/battle/flow/party/BattleParty.h"

#include "game/battle/characters/hero/PCController.h"
#include "game/battle/flow/BattlePlaces.h"

Ref<PCController> BattleParty::HeroAt(const ActorList& team, int slot) {
    return team.hasIndex(slot) ? team[slot].as<PCController>() : nullptr;
}

int BattleParty::NextMinePlace(CampType side) {
    int& next = side == CampType::EnemyCamp ? RuneEnemyPosIndex : RunePlayerPosIndex;
    return std::exchange(next, (next + 1) % BattlePlaces::minePCPos.size());
}

const BattleParty::Forms* BattleParty::GetExchangeList(const IController& character) const {
    for (const Forms& group : exchangeMap)
        for (const Ref<PCController>& form : group)
            if (form.get() == &character) return &group;
    return nullptr;
}
