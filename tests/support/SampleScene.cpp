#include "tests/support/SampleScene.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/physics/Colliders.h"
#include "engine/physics/SwingJoint.h"
#include "engine/render/MeshRenderer.h"

using namespace engine;

namespace {

struct CastMember {
    const char* model;
    const char* style;
};

constexpr CastMember cast[] = {{"Aldric", "blade"},  {"Lyra", "bow"},    {"Seraphine", "staff"}, {"Borin", "heavy"},
                               {"Kestrel", "blade"}, {"Ignis", "staff"}, {"Thora", "heavy"},     {"Isolde", "staff"},
                               {"Rowan", "bow"},     {"Maren", "heavy"}, {"Cassian", "blade"},   {"Elowen", "staff"}};

Ref<SceneObject> placeFigure(std::string_view model, std::string_view layer, Vec3 place, Vec3 lookedAt) {
    const Ref<SceneObject> figure = instantiate(concat("Model/", model));
    figure->setLayerOfTree(layerNumber(layer));
    figure->setPosition(place);
    figure->lookAt(lookedAt);
    figure->findDescendant("Blob")->setActive(false);
    figure->getBelow<Renderer>()->receivesShadows = false;
    return figure;
}

void blendLooping(SceneObject& figure, const std::string& clip, float weight, float progress) {
    const Ref<ClipPlayer> player = figure.getOrAdd<ClipPlayer>();
    player->addClip(Resources::load<AnimationClip>("Model/animation/" + clip), clip)->wrap = Wrap::loop;
    player->blend(clip, weight)->setProgress(progress);
}

/// A ball between the bone and `towards`, hung on the nearest limb above it.
Ref<RigidBody> addLimb(SceneObject& figure, std::string_view boneName, Vec3 towards, float radius) {
    SceneObject& bone = *figure.findDescendant(boneName);
    const Ref<RigidBody> above = bone.getAbove<RigidBody>();
    const Ref<SphereCollider> collider = bone.add<SphereCollider>();
    collider->center = towards;
    collider->radius = radius;
    const Ref<RigidBody> body = bone.add<RigidBody>();
    body->angularDrag = 2;
    if (above) bone.add<SwingJoint>()->connect(above);
    return body;
}

} // namespace

SampleScene::SampleScene() {
    MeshRenderer::batchStatic(*World::find("Room"));
    for (int i = 0; i < 20; ++i) {
        const auto& [model, style] = cast[i % std::size(cast)];
        const Vec3 place = Quat::fromEuler({0, -133.f + 14 * i, 0}) * Vec3::forward * (i % 2 ? 6.2f : 4.2f);
        SceneObject& hero = *heroes.add(placeFigure(concat("Dawn_Hero_", model), "Player", place, {0, 0, -2}));
        const char* motions[] = {"_attack1", "_skill2", "_attack3", "_skill1"};
        blendLooping(hero, concat(style, motions[i % 4]), 0.7f, i * 0.37f);
        blendLooping(hero, i % 3 ? concat(style, "_wait") : "run", 0.3f, i * 0.11f);
    }
    monster = placeFigure("Gloam_Knight", "Enemy", {0.6f, 0, -1}, {0, 0, 3});
    monster->setLocalScale(Vec3::one * 1.4f);
}

void SampleScene::strike() {
    instantiate("SFX/Sample/Burst")->setPosition({0, 0, 0.6f});
    const Vec3 throwing{1.2f, 3, -3.2f};
    addLimb(*monster, "Hips", {}, 0.16f)->velocity = throwing * 0.8f;
    addLimb(*monster, "Spine", {0, 0.2f, 0}, 0.18f)->velocity = throwing;
    addLimb(*monster, "Head", {0, 0.24f, 0}, 0.24f)->velocity = throwing * 1.3f;
    for (const char* side : {"Left", "Right"})
        for (const char* limb : {"Arm", "ForeArm", "UpLeg", "Leg"})
            addLimb(*monster, concat(side, limb), {0, -0.18f, 0}, 0.08f)->velocity = throwing * 0.6f;
}
