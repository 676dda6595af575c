#pragma once

/// The points for a kill in an ARAM level: a row of "ArenaScore".
struct ArenaScoreTable {
    enum class EType { None, Monster, Building, PC };
    enum class EActerType { All, PC };

    ArenaScoreTable(int levelID, int rowIndex);

    int LevelID = 0;
    EType Type = EType::None; ///< the kind of victim
    int TypeArg = 0;          ///< which one of that kind
    int Score = 0;
    EActerType Acter = EActerType::All; ///< who must kill it
};
