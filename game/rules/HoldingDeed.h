#pragma once

/// What is counted by the quests of the kinds `mineWar` and `NationalWars`: their parameter.
enum class HoldingDeed {
    Tried, ///< moved into something free, or challenged its holder
    Took,
    MinedAlone,
    Any
};
