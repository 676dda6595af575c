/*
 * Builds a crowded scene in code: heroes in a broken ring, each with two looping clips blended,
 * and a ragdoll monster near the center. The scene with its "Room" has to be loaded before the
 * constructor runs. The monster's limbs are held kinematic until `strike` releases them.
 */
#include "tests/support/SampleScene.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"

using namespace engine;

namespace {

struct CastMember {
    const char* model;
    const char* style;
};

// `style` is the first part of a clip's name: "blade" and "_attack1" give "blade_attack1".
constexpr CastMember cast[] = {{"Aldric", "blade"},  {"Lyra", "bow"},    {"Seraphine", "staff"}, {"Borin", "heavy"},
                               {"Kestrel", "blade"}, {"Ignis", "staff"}, {"Thora", "heavy"},     {"Isolde", "staff"},
                               {"Rowan", "bow"},     {"Maren", "heavy"}, {"Cassian", "blade"},   {"Elowen", "staff"}};

Ref<SceneObject> placeFigure(std::string_view model, std::string_view layer, Vec3 place, Vec3 lookedAt) {
    const Ref<SceneObject> figure = instantiate(concat("Model/", model));
    figure->setLayerOfTree(layerNumber(layer));
    figure->setPosition(place);
    figure->lookAt(lookedAt);
    // Not every model needs a "Blob", but each must have a renderer, as the next step doesn't
    // check for one.
    if (const Ref<SceneObject> blob = figure->findDescendant("Blob")) blob->setActive(false);
    figure->getBelow<Renderer>()->receivesShadows = false;
    return figure;
}

// Called twice for each hero. `getOrAdd` makes both calls share one player, so the second clip
// blends with the first.
void blendLooping(SceneObject& figure, const std::string& clip, float weight, float progress) {
    const Ref<ClipPlayer> player = figure.getOrAdd<ClipPlayer>();
    player->addClip(Resources::load<AnimationClip>("Model/animation/" + clip), clip)->wrap = Wrap::loop;
    player->blend(clip, weight)->setProgress(progress);
}

} // namespace

SampleScene::SampleScene() {
    MeshRenderer::batchStatic(*World::find("Room"));
    for (int i = 0; i < 20; ++i) {
        const auto& [model, style] = cast[i % std::size(cast)];
        // The angles run from -133 degrees at i = 0 to 133 at i = 19, which leaves a gap of 94
        // degrees opposite `forward`. Odd heroes stand at 6.2 and even ones at 4.2, in two
        // staggered rows.
        const Vec3 place = Quat::fromEuler({0, -133.f + 14 * i, 0}) * Vec3::forward * (i % 2 ? 6.2f : 4.2f);
        SceneObject& hero = *heroes.add(placeFigure(concat("Dawn_Hero_", model), "Player", place, {0, 0, -2}));
        const char* motions[] = {"_attack1", "_skill2", "_attack3", "_skill1"};
        // The weights add up to 1. Hero 0 mixes "blade_attack1" with "run", hero 1 "bow_skill2"
        // with "bow_wait". Progress differs from hero to hero, so that they don't move in step.
        blendLooping(hero, concat(style, motions[i % 4]), 0.7f, i * 0.37f);
        blendLooping(hero, i % 3 ? concat(style, "_wait") : "run", 0.3f, i * 0.11f);
    }
    monster = placeFigure("Sample/Ragdoll", "Enemy", {0.6f, 0, -1}, {0, 0, 3});
    for (const Ref<RigidBody>& limb : monster->allBelow<RigidBody>()) limb->isKinematic = true;
}

void SampleScene::strike() {
    instantiate("SFX/Sample/Burst")->setPosition({0, 0, 0.6f});
    for (const Ref<RigidBody>& limb : monster->allBelow<RigidBody>()) {
        limb->isKinematic = false;
        // Higher limbs are pushed harder, so the body topples: at height 0 the velocity is (0.5,
        // 3, -1), at height 1 it is (1.5, 3, -3).
        limb->velocity = Vec3::up * 3 + Vec3{1, 0, -2} * (0.5f + limb->object().position().y);
    }
}
