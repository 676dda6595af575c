#pragma once

class DropManager;

/// The checkpoint's share of the drops: what each table has left, and what has been picked up.
namespace StoredDrops {

void Write(const DropManager& drops);
/// What can't be read is left out.
void Read(DropManager& drops);
void Delete();

} // namespace StoredDrops
