#pragma once
#include "server/Call.h"

namespace server {

/// Books a fight of formation PvP that was never reported as lost, and answers the "Score" and "Group" after it.
/// Nothing when no fight is open.
std::optional<ValueMap> forfeitFormationFight(Call& call);

} // namespace server
