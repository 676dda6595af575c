#pragma once
#include "game/foundation/Engine.h"

/// Merges the parts of a model into one skin with one material, so that it is drawn in one call. The bones stay; a new
/// child "MeshRenderer" takes the place of the parts. Of a part with several materials only the first one's triangles
/// are kept.
///
/// Both operations do nothing until their switch is on, and the game leaves it off. As a component it lays out all
/// models in a row, merged, for a look at the result.
class CombineMesh : public Component {
public:
    /// For characters. Where the parts differ in their textures, those go into an atlas of 512 by 512. It leaves the
    /// model at the origin.
    static void CombineSkinnedMesh(SceneObject& model);
    /// For drops: takes in the rigid meshes too, each on a bone of its own, with an atlas of 128 by 128.
    static void CombineMeshToSkinned(SceneObject& model);
    /// A copy of the template, or nothing.
    static Ref<SceneObject> LoadModel(std::string_view path);

    static inline bool isCombineSkinnedMesh = false, isCombineMesh = false;

    /// The names that the row leaves out.
    List<std::string> ignoreModel;

private:
    static const Type description;

    void whenCreated() override;
};
