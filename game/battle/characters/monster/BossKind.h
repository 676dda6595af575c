#pragma once

/// The values of `CharacterAttribute::Boss`. A monster with a negative one doesn't count for its round.
struct BossKind {
    enum : int {
        Uncounted = -1,
        Ordinary,
        Elite,
        Boss,
        RoundBoss, ///< also marks its round as a boss fight
        Goblin     ///< flees, scatters treasure, and leaves when its time is up
    };

    static constexpr bool IsBoss(int kind) { return kind == Boss || kind == RoundBoss; }
    static constexpr bool IsEliteOrBoss(int kind) { return kind == Elite || IsBoss(kind); }
};
