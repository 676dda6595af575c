#pragma once
#include "game/foundation/Engine.h"

class Fetter;

/// What the bond page and its rank-up window both say.
namespace BondTexts {

/// In the colour of its rank; plain before the bond is formed.
std::string ColoredName(std::string_view name, int rank);
/// How much of its attribute the bond gives at its level.
float Bonus(int mainID, const Fetter& bond);
/// Whether the bond can leave that rank: it isn't the highest, and the partner has the stars. If not, the player is
/// told.
bool CheckRankUp(int mainID, int partnerID, int rank, int maxRank);

} // namespace BondTexts
