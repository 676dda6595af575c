#pragma once
#include "server/Players.h"

namespace server {

/// Gives a leaderboard its scores, from a constant beside the handlers of the mode that earns them:
///
///     const BoardScore score{"aramday", [](const Call&, const PlayerView& player) { return pointsOf(player); }};
///
/// The highest comes first, and 0 isn't listed. A guild's board adds up its members' scores. The boards are those of
/// "rankingMenu" in "Server/Samples.json"; one that nobody gives scores to is empty.
struct BoardScore {
    using Function = std::int64_t (*)(const Call& call, const PlayerView& player);

    /// `shown` is for a board whose rows show something else than what they are sorted by.
    BoardScore(std::string_view board, Function score, Function shown = nullptr);
};

} // namespace server
