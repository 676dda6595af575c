#pragma once
#include "engine/render/Material.h"

namespace engine {

/// What a draw needs beyond its shader's own switches. Each combination is compiled when it is first used, so that
/// nothing pays for what it doesn't have.
enum ProgramFeature : unsigned {
    featureTextured = 1 << 0,
    featureClipped = 1 << 1,
    featureFogged = 1 << 2,
    featureShadowed = 1 << 3,
    featureLightMapped = 1 << 4,
    featurePointLit = 1 << 5,
    featureManyPoints = 1 << 6, ///< more than one point light
};

/// The values that the painter gives to programs; content/Shader/Common.glsl explains them.
enum class Uniform {
    toWorld,
    worldToClip,
    eye,
    time,
    uvTransform,
    clipRect,
    clipSharpness,
    fogColor,
    fogShape,
    ambient,
    sunColor,
    toSun,
    worldToShadow,
    shadowShape,
    lightMapArea,
    pointPlaces,
    pointColors,
    count,
};

/// A shader as the driver has compiled it, with one set of features.
class Program final : public Object {
public:
    /// The texture units that the painter fills; a material's textures follow them.
    enum Unit { shadowUnit, lightMapUnit, firstMaterialUnit };

    /// Makes the program current. One that doesn't compile is logged, and draws magenta.
    static const Program& use(const Shader& shader, unsigned features);

    void set(Uniform uniform, const Mat4& value) const;
    void set(Uniform uniform, std::span<const Vec4> values) const;
    void set(Uniform uniform, Vec4 value) const { set(uniform, std::span(&value, 1)); }
    /// A texture can't be read while it is drawn into: where the material has `target`, the blank one stands in.
    void setProperties(const Material& material, const Texture* mainTexture, const Texture* target) const;

private:
    struct VectorProperty {
        std::string name;
        int location;
    };
    struct TextureProperty {
        std::string name;
        Ref<Texture> blank;
    };

    void build(const Shader& shader, unsigned features);
    Result<> link(const std::string& source);
    void findUniforms(const Shader& shader);

    GpuHandle handle{GpuHandle::Kind::program};
    std::array<int, static_cast<int>(Uniform::count)> locations{};
    List<VectorProperty> vectors;
    List<TextureProperty> textures; ///< by unit
};

} // namespace engine
