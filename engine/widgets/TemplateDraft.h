#pragma once
#include "engine/core/Core.h"

namespace engine {

enum class DraftFrame { none, window };

/// The text of a first template for a component: an object from the kit for every field that binds by name, laid out
/// in a table. It loads without complaint, and is then to be rearranged by hand.
std::string draftTemplate(const Type& type, DraftFrame frame);

} // namespace engine
