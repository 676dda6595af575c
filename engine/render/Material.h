#pragma once
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {

/// A shader with values for its properties: a ".material" file, part of a model, or made at run time.
///
/// Values are kept by name whatever the shader, so they are still there after a swap, and after a swap back.
/// A property that was never set has the shader's default.
class Material final : public Asset {
public:
    static constexpr std::string_view mainTextureProperty = "_MainTex";
    static constexpr std::string_view mainColorProperty = "_Color";

    /// Without a shader it draws magenta.
    explicit Material(Ref<Shader> shader = nullptr) { setShader(std::move(shader)); }
    static Ref<Material> withShader(std::string_view shaderName) { return make<Material>(Shader::named(shaderName)); }
    /// From the settings of a template or file: `shader`, `queue`, `uvScale`, `uvOffset` and the properties.
    /// Raises a `Fault` for one that doesn't fit.
    static Ref<Material> fromSettings(const ValueMap& settings);
    Ref<Material> copy() const;

    const Ref<Shader>& shader() const noexcept { return shaderInUse; }
    void setShader(Ref<Shader> shader);
    /// The shader's, until another is set.
    int queue() const { return ownQueue.value_or(shaderInUse->queue); }
    void setQueue(int queue) noexcept { ownQueue = queue; }

    /// Whether the present shader has the property.
    bool has(std::string_view property) const { return shaderInUse->has(property); }
    Vec4 vector(std::string_view property) const;
    Color color(std::string_view property = mainColorProperty) const;
    float number(std::string_view property) const { return vector(property).x; }
    Ref<Texture> texture(std::string_view property = mainTextureProperty) const { return textures.valueOr(property); }
    void setVector(std::string_view property, Vec4 value) { vectors[property] = value; }
    void setColor(std::string_view property, Color color) { setVector(property, {color.r, color.g, color.b, color.a}); }
    void setNumber(std::string_view property, float value) { setVector(property, {value}); }
    void setTexture(std::string_view property, Ref<Texture> texture) { textures[property] = std::move(texture); }
    /// One setting as `fromSettings` takes them.
    void apply(std::string_view setting, const Value& value);

    /// Texture coordinates are scaled, then moved.
    Vec2 uvScale{1, 1};
    Vec2 uvOffset;

private:
    friend class Renderer;
    static const Type description;

    Ref<Shader> shaderInUse;
    Dictionary<std::string, Vec4> vectors;
    Dictionary<std::string, Ref<Texture>> textures;
    std::optional<int> ownQueue;
    int ownerId = 0; ///< of the renderer that it was copied for
};

} // namespace engine
