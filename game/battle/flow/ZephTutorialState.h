#pragma once
#include "game/data/rows/FTutorialTable.h"

/// Runs the lessons and the story of a battle.
// Unfinished: only what a character's animation calls.
class ZephTutorialState : public Component {
public:
    /// The story's black bars are up.
    bool IsMovieScreen() const;
    /// Calls back when the lessons of that moment are over.
    void TriggerTutorials(FTutorialTable::ETiming timing, std::optional<std::int64_t> argument, const Action& done);
};
