#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

/// Reads a template (one object at the top) into a dormant tree. Broken syntax is a failure; an unknown type, field
/// or value and a field that stays unbound are logged with `file`, line and object, and the rest is built.
Result<Ref<SceneObject>> readTemplate(std::string_view text, std::string_view file);

/// The same for a scene: its objects become the children of a dormant holder.
Result<Ref<SceneObject>> readScene(std::string_view text, std::string_view file);

} // namespace engine
