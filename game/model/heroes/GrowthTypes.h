#pragma once
#include "game/foundation/Engine.h"

class Fetter;
class Relic;

/// A player's relics by position.
using RelicMap = Dictionary<int, Ref<Relic>>;
/// A player's bonds by the id of their main hero.
using FetterMap = Dictionary<int, List<Ref<Fetter>>>;
/// For each hero and talent slot, the choices made during a visit, in order.
using TalentChanges = Dictionary<int, Dictionary<int, List<int>>>;
