#pragma once

class ZephMainController;

/// The checkpoint's share of the dungeon: which rooms are cleared, and what lies in them.
namespace StoredRooms {

void Write(const ZephMainController& battle);
/// A record that can't be read is logged and left out.
void Read(ZephMainController& battle);
void Delete();

} // namespace StoredRooms
