#pragma once
#include "engine/core/Core.h"

namespace engine {

class Program;

enum class BlendMode { opaque, alpha, premultiplied, additive };
/// `behind` shows only what something nearer covers.
enum class DepthMode { write, test, behind, ignore };
enum class Sides { front, back, both };

/// Landmarks among the render queues. Lower queues are drawn first.
struct RenderQueue {
    static constexpr int opaque = 2000;
    /// Queues up to this one are drawn before the sky and from near to far; later ones from far to near.
    static constexpr int lastOpaque = 2500;
    static constexpr int transparent = 3000;
};

/// A way of drawing: a source file with switches, blending and depth rules, and the properties that materials may set.
/// content/Shader/Catalogue.txt defines them all. A ".shader" file holds the name of one, to load it by path.
class Shader final : public Object {
public:
    /// Nothing for an unknown name. A name always gives the same object.
    static Ref<Shader> find(std::string_view name);
    /// An unknown name is logged, and `placeholder` stands in.
    static Ref<Shader> named(std::string_view name);
    /// Draws plain magenta, and needs no content.
    static Ref<Shader> placeholder();
    /// Adds the shaders of a text in the catalogue's syntax. What is wrong in it is logged with `file`.
    static void define(std::string_view catalogue, std::string_view file);
    /// A property's value as it is written: a number, a colour or up to four numbers. Raises a `Fault` otherwise.
    static Vec4 readVector(const Value& written);

    bool has(std::string_view property) const noexcept {
        return vectors.contains(property) || textures.contains(property);
    }

    std::string name;
    std::string source;         ///< the file content/Shader/<source>.glsl
    List<std::string> switches; ///< defined for the source
    BlendMode blend = BlendMode::opaque;
    DepthMode depth = DepthMode::write;
    Sides sides = Sides::front;
    int queue = RenderQueue::opaque;
    bool lit = false;
    bool castsShadows = false;

    enum class BlankTexture { white, black };
    /// The properties, with their defaults.
    Dictionary<std::string, Vec4> vectors;
    Dictionary<std::string, BlankTexture> textures;

private:
    friend class Program;
    static const Type description;

    mutable Dictionary<unsigned, Ref<Program>> programs; ///< by their features
};

} // namespace engine
