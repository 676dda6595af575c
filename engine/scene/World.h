#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

/// Searches through everything that is in the loaded scenes or kept across them. Each walks the whole tree:
/// keep what you find.
class World {
public:
    static const List<Ref<SceneObject>>& roots() noexcept;

    /// The first object with that name, or with a path that ends so ("UIShop/BuyButton"). A copy also answers to its
    /// template's name.
    static Ref<SceneObject> find(std::string_view nameOrPath, Search search = Search::activeOnly);
    static List<Ref<SceneObject>> allNamed(std::string_view nameOrPath, Search search = Search::activeOnly);
    static Ref<SceneObject> findWithTag(std::string_view tag);
    static List<Ref<SceneObject>> allWithTag(std::string_view tag);

    template<class T> static List<Ref<T>> all(Search search = Search::activeOnly) {
        List<Ref<T>> found;
        for (const Ref<SceneObject>& root : roots())
            if (root->isActive() || search == Search::includeInactive) root->collectBelow(found, search);
        return found;
    }
    template<class T> static Ref<T> first(Search search = Search::activeOnly) {
        const List<Ref<T>> found = all<T>(search);
        return found.empty() ? nullptr : found.front();
    }

    /// Sends a message to the active object of that name, as the device's plugins do. One that nobody takes is logged.
    static bool send(std::string_view objectName, std::string_view operation, const ValueList& arguments = {});
};

/// The number of a layer, as content/Layers.txt names them; -1 when there is none.
int layerNumber(std::string_view name);
/// Empty for a number without a name.
std::string layerName(int number);

/// A set of layers, a bit for each. Templates give it as a list of names.
struct LayerMask {
    static constexpr int layerCount = 32;

    std::uint32_t bits = ~0u;

    /// Raises a `Fault` for a name that is no layer's.
    static LayerMask of(const List<std::string>& names);
    constexpr bool has(int layer) const { return layer >= 0 && layer < layerCount && (bits >> layer & 1); }
    friend constexpr bool operator==(LayerMask, LayerMask) = default;
};

template<> struct TypeOf<LayerMask> {
    static const ValueType value;
};

} // namespace engine
