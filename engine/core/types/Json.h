#pragma once
#include "engine/core/Result.h"
#include "engine/core/types/Value.h"

namespace engine {

enum class JsonLayout { compact, indented };

/// Values are freed and written recursively, so the stack bounds how deep lists and maps may lie in each other.
inline constexpr int deepestJsonNesting = 200;
/// Only counts brackets, and so is much faster than parsing.
bool isJsonNestedTooDeeply(std::string_view text);

/// Members keep the order of the text; of a repeated key the last value holds. A failure names line and column.
Result<Value> parseJson(std::string_view text);

/// Objects, NaN and infinities are written as null.
std::string toJson(const Value& value, JsonLayout layout = JsonLayout::compact);

} // namespace engine
