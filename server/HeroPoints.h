#pragma once
#include "engine/core/Core.h"

using namespace engine;

// A hero's attributes in points, as the client works them out. The codes are those of the tables, such as "STR" and
// "HP".
namespace server {

/// One of the four main attributes, from rank, stars and level alone.
int grownPoints(const Value& hero, std::string_view code);
/// An attribute of which the chess board takes a share. Gear, skins and wings count, but not what the account adds.
float ownPoints(const Value& hero, std::string_view code);

} // namespace server
