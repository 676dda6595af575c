#pragma once
#include "engine/core/Core.h"

/// A further base for a fixture that asks which callbacks have run, and in which order.
class WithNotes {
protected:
    /// An action that adds the word to `notes`.
    static engine::Action noting(std::string word) {
        return {nullptr, [word] { notes.add(word); }};
    }
    /// What has been noted since the last call, with blanks between.
    static std::string takeNotes() { return engine::join(std::exchange(notes, {}), " "); }

    WithNotes() { notes.clear(); }

    static inline engine::List<std::string> notes;
};
