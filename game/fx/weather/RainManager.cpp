#include "game/fx/weather/RainManager.h"

#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

DESCRIBE(RainManager, numberOfParticles, areaSize, areaHeight, particleSize, flakeRandom, preGennedMeshes, ("private"),
         Target, preGennedIndex, m_chance)

void RainManager::whenStarted() {
    newest = this;
    for (const Ref<MeshRenderer>& drops : object().allBelow<MeshRenderer>()) {
        if (drops->mesh) continue;
        if (preGennedMeshes.empty()) preGennedMeshes.add(CreateMesh());
        drops->mesh = GetPreGennedMesh();
    }
}

void RainManager::update() {
    if (Target) object().setPosition(Target->position());
}

void RainManager::whenDestroyed() {
    if (newest == this) newest = nullptr;
}

Ref<Mesh> RainManager::GetPreGennedMesh() {
    return preGennedMeshes.empty() ? nullptr : preGennedMeshes[preGennedIndex++ % preGennedMeshes.size()];
}

Ref<Mesh> RainManager::CreateMesh() {
    constexpr float widthForLength = 0.215f;
    // Behind a battle's loading page the camera is switched off, and known only as the target.
    const Ref<Camera> camera = Camera::main() || !Target ? Camera::main() : Target->get<Camera>();
    if (!camera) return nullptr;
    const Vec3 across = camera->object().right() * (particleSize * widthForLength);
    const Vec3 normal = -camera->object().forward();

    const Ref<Mesh> mesh = make<Mesh>();
    for (int drop = 0; drop < numberOfParticles / 2; ++drop) {
        const Vec3 centre{areaSize * (m_chance.fraction() - 0.5f), areaHeight * m_chance.fraction(),
                          areaSize * (m_chance.fraction() - 0.5f)};
        const Vec3 along = Vec3::up * (particleSize + m_chance.fraction() * flakeRandom);
        const Vec2 kind{4.f * m_chance.range(-2, 2), 1.f * m_chance.range(-1, 1)};
        const auto corner = [&](float u, float v) {
            return Vertex{centre + across * (2 * u - 1) + along * (2 * v - 1), {u, v}, Color::white, normal, kind};
        };
        mesh->addQuad(corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1));
    }
    return mesh;
}
