/*
 * Builds materials from a map of settings or a one-line file, and looks up their values. Both ways
 * choose the shader first and then pass each setting to `apply`, which sorts it by the properties
 * of the present shader. Lookups prefer the material's own value and fall back on the shader's.
 */
#include "engine/render/Material.h"

#include "engine/assets/Resources.h"
#include "engine/scene/TreeText.h"

namespace engine {

DESCRIBE(Material, uvScale, uvOffset, ("private"), shaderInUse, vectors, textures, ownQueue, ownerId)

namespace {

/// The file holds one line in the syntax of templates: the shader's name, then the settings.
Result<Ref<Object>> readMaterial(const AssetFile& file) {
    const Result<List<TreeNode>> lines = parseTreeText(file.bytes);
    if (!lines) return Failure{lines.error()};
    if (lines->size() != 1) return Failure{"it must name exactly one shader"};
    const Ref<Material> material = Material::withShader(lines->front().name);
    for (const TreeSetting& setting : lines->front().settings) {
        // A setting that doesn't fit is logged and skipped; the others still count.
        try {
            material->apply(setting.name, setting.value);
        } catch (const Fault& fault) {
            logError(file.file, ": ", setting.name, ": ", fault.what());
        }
    }
    return Ref<Object>(material);
}

const AssetFormat materialFormat(described<Material>, {".material"}, readMaterial);

} // namespace

Ref<Material> Material::fromSettings(const ValueMap& settings) {
    // The shader must be there before the loop, whatever the order of the map, because `apply`
    // checks the other names against it.
    const Ref<Material> material = withShader(settings.valueOr("shader").text());
    for (const auto& [setting, value] : settings) material->apply(setting, value);
    return material;
}

// The fixed names win over shader properties of the same name. Under the placeholder shader, an
// unknown setting is dropped without a fault.
void Material::apply(std::string_view setting, const Value& value) {
    if (setting == "shader") setShader(Shader::named(value.text()));
    else if (setting == "queue") setQueue(valueAs<int>(value));
    else if (setting == "uvScale") uvScale = valueAs<Vec2>(value);
    else if (setting == "uvOffset") uvOffset = valueAs<Vec2>(value);
    else if (shaderInUse->textures.contains(setting)) setTexture(setting, Texture::loadOrPlaceholder(value.text()));
    else if (has(setting)) setVector(setting, Shader::readVector(value));
    else if (shaderInUse != Shader::placeholder())
        throw Fault(concat("The shader \"", shaderInUse->name, "\" has no property ", setting, "."));
}

Ref<Material> Material::copy() const {
    const Ref<Material> twin = make<Material>(*this);
    // The twin has no file behind it and belongs to no renderer yet.
    twin->path.clear();
    twin->ownerId = 0;
    return twin;
}

// Null becomes the placeholder, so the other methods can use the shader without a check.
void Material::setShader(Ref<Shader> shader) { shaderInUse = shader ? std::move(shader) : Shader::placeholder(); }

Vec4 Material::vector(std::string_view property) const {
    const Vec4* own = vectors.find(property);
    return own ? *own : shaderInUse->vectors.valueOr(property);
}

Color Material::color(std::string_view property) const {
    const Vec4 value = vector(property);
    return {value.x, value.y, value.z, value.w};
}

} // namespace engine
