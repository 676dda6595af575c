#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Texture;
}

/// Searches and lists trees of objects. As a component it counts, by name and across all its kind, the textures,
/// sounds and clips of its tree, and unloads a texture or sound when the last one that counted it is destroyed.
/// Whoever else holds an unloaded asset can go on using it.
class CGameObjectUtil : public Component {
public:
    /// One use of a texture, a sound or a clip.
    struct ResourceUse {
        enum class Kind { texture, audio, animation };

        Kind kind;
        std::string name;
        Ref<Asset> asset; ///< nothing for a clip, which is never unloaded
    };

    // Searches. The top is tested first, and all children of an object before any of theirs, the last child's first.
    // Objects that are switched off count.

    static Ref<SceneObject> FindObjectWithTag(const Ref<SceneObject>& tran, std::string_view sTag);
    static Ref<SceneObject> FindObjectWithName(const Ref<SceneObject>& tran, std::string_view sName);
    static Ref<SceneObject> FindTransformWithName(const Ref<SceneObject>& tran, std::string_view sName) {
        return FindObjectWithName(tran, sName);
    }
    /// Gives `com` the T of the first object of that name, and says whether it has one.
    template<class T>
    static bool FindComponentWithName(const Ref<SceneObject>& tran, std::string_view sName, Ref<T>& com,
                                      bool bPrintInfo = false) {
        const Ref<SceneObject> found = FindObjectWithName(tran, sName);
        if (!found && bPrintInfo) PrintMiss(*tran, typeOf<T>());
        com = found ? found->get<T>() : nullptr;
        return com != nullptr;
    }

    /// Sets the switch of every child.
    static void ActiveOnChild(const Ref<SceneObject>& go, bool bActive);
    /// False, with an empty `tex`, when there is no such texture.
    static bool LoadTexture(std::string_view path, Ref<Texture>& tex, bool bReleaseOld);

    // Counting

    static void CountResource(const Ref<SceneObject>& go);
    /// Only counts down.
    static void ReleaseResCount(const Ref<SceneObject>& go);
    /// Counts down, and unloads what is then below 1 or was never counted.
    static void ReleaseObj(const Ref<SceneObject>& go);
    /// Forgets the counts of the textures.
    static void Release();

    // Listings on the standard output, for development

    static void Report();
    static void ListObjectHierarchy(const Ref<SceneObject>& go);
    /// Every tree, templates included, with the number of objects in each branch.
    static void ListGameObjectStrut();

private:
    static const Type description;

    void whenCreated() override;
    void whenDestroyed() override;

    static void PrintMiss(const SceneObject& top, const Type& wanted);

    /// What it has counted. By the time it is destroyed, the components beside it may be gone.
    List<ResourceUse> counted;
};
