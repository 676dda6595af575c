#pragma once

/// What can be announced in a fight between teams.
enum class ARAMInfos {
    KILL_ONE,
    KILL_TWO,
    KILL_THREE,
    KILL_FOUR,
    KILL_FIVE,
    DESTROY_TOWER,
    ALL_MPLAYER_DEAD,
    QUICK_RESUME,
    ON_TIME_DOUBLE_KILL,
    ON_TIME_TRIPLE_KILL,
    ON_RUNE_FULL,
    COUNT
};
