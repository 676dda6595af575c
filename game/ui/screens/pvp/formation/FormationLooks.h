#pragma once
#include "game/data/FormationType.h"
#include "game/foundation/Engine.h"

class FormationGift;

/// The words and pictures that the screens of formation PvP have in common.
namespace FormationLooks {

/// Empty for `None`.
std::string TypeName(FormationType type);

/// A number that isn't a group's counts as the lowest.
std::string GroupName(int group);
std::string_view GroupBadge(int group);

std::string_view BoxSprite(const FormationGift& gift);
/// The group in which it was won.
std::string BoxRank(const FormationGift& gift);
/// How long it takes to unlock, in whole hours.
int BoxHours(const FormationGift& gift);
/// "01:02:05". The hours go on beyond a day.
std::string BoxCountdown(const FormationGift& gift);

} // namespace FormationLooks
