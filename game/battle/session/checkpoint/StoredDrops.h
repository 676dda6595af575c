#pragma once
#include "game/foundation/Engine.h"

class DropManager;

/// The checkpoint's share of the drops: what each table has left, and what has been picked up.
namespace StoredDrops {

/// What spawners still hold has left the tables and lies nowhere yet, so it is stored as picked up.
void Write(const DropManager& drops, const Dictionary<std::string, int>& undropped = {});
/// What can't be read is left out.
void Read(DropManager& drops);
void Delete();

} // namespace StoredDrops
