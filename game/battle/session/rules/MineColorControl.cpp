#include "game/battle/session/rules/MineColorControl.h"

#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"

DESCRIBE(MineColorControl, Blue, White, Red)
DESCRIBE(MineColorControlM)
DESCRIBE(MineColorControlP)

void MineColorControl::ColorControl(float displayRate) {
    SetColor(mix(White, displayRate < 0.5f ? Red : Blue, 2 * std::abs(displayRate - 0.5f)));
}

void MineColorControlM::SetColor(Color color) {
    for (const Ref<Material>& material : object().get<MeshRenderer>()->ownMaterials())
        material->setColor(Material::mainColorProperty, color);
}

void MineColorControlP::SetColor(Color color) { object().get<ParticleEmitter>()->color = color; }
