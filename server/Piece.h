#pragma once
#include "server/Call.h"

namespace server {

/// A piece of equipment that a request is about: in a hero's part slot, or in the bag when the hero is 0.
struct Piece {
    bool isThere(Call& call) const;
    /// Gives it another id where it is.
    void become(Call& call, const std::string& newId) const;

    std::string id;
    int heroId;
    int slot;
};

} // namespace server
