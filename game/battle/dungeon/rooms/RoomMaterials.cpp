#include "game/battle/dungeon/rooms/RoomMaterials.h"

#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "game/fx/rendering/ShaderSettings.h"

Ref<Material> RoomMaterials::OwnCopyOf(const Ref<Material>& material) {
    if (copies.contains(material) || allMats.contains(material)) return material;
    if (const int known = originals.indexOf(material); known >= 0) return copies[known];
    originals.add(material);
    const Ref<Material> copy = copies.add(material->copy());
    copy->name = concat(material->name, "(Instance)");
    return copy;
}

Ref<Material> RoomMaterials::WetMaterialFor(const Ref<Texture>& texture, const Material& rain) {
    constexpr std::string_view reflectionProperty = "_ReflectionTex";
    if (!allTexs.contains(texture)) {
        allTexs.add(texture);
        allMats.add(rain.copy());
    }
    const Ref<Material> wet = allMats[allTexs.indexOf(texture)];
    wet->setTexture(Material::mainTextureProperty, texture);
    wet->setShader(ShaderSettings::rainShader());
    if (renderToTexCamera && wet->has(reflectionProperty))
        wet->setTexture(reflectionProperty, renderToTexCamera->target);
    return wet;
}
