#pragma once
#include "engine/core/Result.h"
#include "engine/core/Value.h"

namespace engine {

enum class JsonLayout { compact, indented };

/// Members keep the order of the text; of a repeated key the last value holds. A failure names line and column.
Result<Value> parseJson(std::string_view text);

/// Objects, NaN and infinities are written as null.
std::string toJson(const Value& value, JsonLayout layout = JsonLayout::compact);

} // namespace engine
