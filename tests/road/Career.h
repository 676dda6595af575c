#pragma once
#include "engine/core/Core.h"

/// Who walks a road: the server's orders that make the account and its world. Every ten seeds have each kind.
struct Career {
    static Career of(int seed);

    /// Before the names of all players and guilds, who thus show whether a window takes a name for markup.
    static constexpr std::string_view markup = "[C0FFEE]";

    std::string name;
    /// For every start of the server.
    engine::List<std::string> world;
    /// For every life, once the player exists. They may be given twice, and a new login follows them.
    engine::List<std::string> account;
    /// The lobby's buttons that it tries first, since they lead to the deepest windows.
    engine::List<std::string> favourites;
    /// The steps that it begins its days in the lobby with, to a window that chance hardly ever comes upon.
    std::string errand;
    /// It has the opening battle and the lessons before it.
    bool isPupil = false;
};
