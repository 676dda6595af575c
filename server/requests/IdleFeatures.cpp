#include "server/Routes.h"
#include "server/Tables.h"

// The loaders of the features that this server keeps nothing for: every player stands at their beginning, and no
// offer or event runs. A feature that gets a file of its own takes its lines from here.
namespace server::idle {

namespace {

Value nothing(Call&) { return ValueMap(); }

Value noSeason(Call&) {
    const ValueMap ranked{{"Rank", 0}, {"Score", 0}, {"Time", 0}, {"Log", ValueList()}, {"Ranking", ValueList()}};
    return ValueMap{{"Aram", ranked}, {"Guild", ValueMap{{"State", 1}}}};
}

const Routes routes{{"arena/allAramInit", noSeason}, {"arena/getAram", nothing}, {"mine/getmineperson", nothing}};

} // namespace

} // namespace server::idle
