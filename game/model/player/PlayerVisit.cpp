#include "game/model/player/PlayerVisit.h"

#include "engine/assets/Preferences.h"
#include "game/session/Main.h"

namespace {

std::string LobbyPositionKey() { return "IDCharacterPos" + Main::PlayerUniqueLabel(); }

} // namespace

void PlayerVisit::RememberPosition(LobbyCharacterType building) {
    Preferences::setText(LobbyPositionKey(), concat(building));
    Preferences::save();
}

LobbyCharacterType PlayerVisit::SetCharacterPosition() const {
    const std::optional<int> stored = parseInt(Preferences::text(LobbyPositionKey()));
    return stored ? static_cast<LobbyCharacterType>(*stored) : LobbyCharacterType::Battle;
}
