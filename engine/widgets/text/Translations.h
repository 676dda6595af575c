#pragma once
#include "engine/core/Core.h"

namespace engine {

/// The interface's texts by key, in every language at once.
///
/// They are read from comma-separated text: a line of column labels (the key's, then the language codes), then a line
/// for each key. A cell may stand in quotes; `\n` in it is a line break. Of a repeated key the last line holds.
class Translations {
public:
    /// The key's text in the current language, else in the first one; the key itself when it has none.
    static std::string text(std::string_view key);
    /// For what may be a key or may be the text itself.
    static std::string textOrItself(std::string_view key) { return has(key) ? text(key) : std::string(key); }
    static bool has(std::string_view key);

    /// The code set last; before that, the preference "Language", or "English" without one.
    static std::string language();
    /// Reads the texts when none are held, selects the code's column, stores the preference and has every label with
    /// a key show its text anew. The empty code drops all texts and the preference. The current code does nothing.
    static void setLanguage(std::string_view code);

    /// Answers the whole text, or the empty text when there is none yet.
    static inline Callback<std::string()> loader;
    /// While it is set, the loader isn't asked. Reading sets it.
    static inline bool hasRead = false;
    /// For made-up content, as in a test: an unknown key is then no error.
    static inline bool keysStandForThemselves = false;
};

} // namespace engine
