#include "game/battle/session/rules/ARAM.h"

#include "game/battle/characters/actors/IController.h"

namespace FightingBehavior {

bool ARAM::TryGetScore(ArenaScoreTable::EType victim, int victimArgument, const Ref<IController>& acter, int& score) {
    const bool isByHero = acter && (acter->eICtrlType == EICtrlType::Player || acter->eICtrlType == EICtrlType::Enemy);
    const auto row = std::ranges::find_if(arenaScoreTables, [&](const ArenaScoreTable& each) {
        return each.Type == victim && each.TypeArg == victimArgument &&
               (each.Acter == ArenaScoreTable::EActerType::All || isByHero);
    });
    score = row == arenaScoreTables.end() ? 0 : row->Score;
    return row != arenaScoreTables.end();
}

} // namespace FightingBehavior
