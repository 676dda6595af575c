#pragma once
#include "engine/scene/SceneObject.h"

// A ".glb" file is loaded by its path like any other content, as one of three things:
//   SceneObject    a template named after the file, with the file's nodes below it, their renderers, and a
//                  `ClipPlayer` when there are clips
//   Mesh           its first mesh
//   AnimationClip  its first clip
// A ".tree" of the same path takes the template's place, and starts `from=` that path to add to the model.
namespace engine {

/// The template of a file's bytes. Whatever is wrong with them raises a `Fault`.
Ref<SceneObject> readModel(std::string_view bytes, std::string_view name);

} // namespace engine
