#pragma once
#include "game/foundation/Engine.h"

/// A name in a text, such as "%day", and what takes its place.
struct Placeholder {
    std::string_view name;
    TextArgument value;
};

/// A key's text in the current language, with its placeholders filled: `FillText("UI120024", {{"%day", days}})`.
/// Of two names that fit, the longer counts. What is filled in isn't searched again, so a player's name stays as it is.
std::string FillText(std::string_view key, std::initializer_list<Placeholder> placeholders);

/// The text "UI" + number, as tables and the server name it. Empty for 0.
std::string NumberedText(int number);
