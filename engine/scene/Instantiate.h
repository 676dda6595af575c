#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

/// Base of a described group of fields that a component owns, such as the labels of one row. Templates fill it, and
/// a copy of the component gets a copy of its own.
class FieldGroup : public Object {
    static const Type description;
};

inline constexpr std::string_view cloneSuffix = "(Clone)";

/// Copies a template or a live object with everything below it, and names the copy "<name>(Clone)". The copy keeps
/// the local pose and the layers. Authored fields are copied; references into the tree then point into the copy.
/// The creation handlers run before it returns. Nothing for no source.
Ref<SceneObject> instantiate(const Ref<SceneObject>& source, const Ref<SceneObject>& parent = nullptr);
/// The same for the template of that path; a missing one is logged.
Ref<SceneObject> instantiate(std::string_view templatePath, const Ref<SceneObject>& parent = nullptr);

/// A dormant copy under the source's own name. Giving it a parent, or nothing, by `setParent` brings it to life.
Ref<SceneObject> copyDormant(SceneObject& source);

} // namespace engine
