#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Folders.h"
#include "engine/core/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/assets/ReadAssetFile.h"
#include "game/battle/characters/animation/attachments/AttachBonePosition.h"
#include "game/fx/effects/GameSFX.h"
#include "game/fx/effects/SFXPools.h"
#include "tests/support/EngineTest.h"

#include <filesystem>

namespace {

/// Plays the game's effects around a figure, on a floor that is half light and half dark, and leaves contact sheets.
class EffectGalleryTest : public EngineTest {
protected:
    static constexpr int tileWidth = 240, tileHeight = 200, columns = 8;
    static constexpr float longestEffectSeconds = 4;

    EffectGalleryTest() {
        openDisplay();
        spawn(R"(Floor turn=90,0,0
  Light at=-15,0 scale=30,60
    + MeshRenderer shape=quad material={shader=Unlit/Opaque _Color=#dcd0b0}
  Dark at=15,0 scale=30,60
    + MeshRenderer shape=quad material={shader=Unlit/Opaque _Color=#34304c})");
        figure = instantiate("Model/Dawn_Hero_Aldric");
        camera = spawn("Eye tag=MainCamera turn=45,0,0\n  + Camera fieldOfView=35 clear=color")->get<Camera>();
        camera->target = make<RenderTexture>(tileWidth, tileHeight);
    }

    static List<std::string> effectsBeginning(const List<std::string>& beginnings) {
        List<std::string> paths;
        for (const auto& file : std::filesystem::recursive_directory_iterator(Folders::content + "/SFX")) {
            const std::string path = file.path().lexically_relative(Folders::content).replace_extension();
            const auto fits = [&](const std::string& start) { return fileNameOf(path).starts_with(start); };
            if (file.path().extension() == ".tree" && beginnings.findIf(fits)) paths.add(path);
        }
        std::ranges::sort(paths);
        return paths;
    }

    Image picture() {
        camera->drawNow();
        Image taken = camera->target->capture();
        taken.makeOpaque();
        return taken;
    }

    /// Two tiles for each effect, at these moments. `reach` is how many metres around the figure are in view.
    void show(std::string_view sheetName, const List<std::string>& beginnings, float reach, Vec2 moments) {
        camera->object().setPosition(Vec3{0, 0.8f, reach > 4 ? 1.2f : 0} - camera->object().forward() * reach * 3);
        const List<std::string> paths = effectsBeginning(beginnings);
        const Image bare = picture();
        Texture sheet(
            Image::filled(tileWidth * columns, tileHeight * ((2 * paths.size() - 1) / columns + 1), Color::black));
        int tile = 0;
        for (const std::string& path : paths) {
            const Ref<GameSFX> effect = instantiate(path)->getOrAdd<GameSFX>();
            const Ref<SceneObject> flying = effect->object().find("Center");
            if (flying) flying->setLocalEuler({0, 55, 0});
            effect->Init();
            if (effect->lifeTime == 0) effect->loop = true; // a marker, which is simply there
            effect->Play();
            bool hasShown = false;
            for (const float seconds : {moments.x, moments.y - moments.x}) {
                for (int i = roundHalfAway(seconds / frameSeconds); i > 0; --i, frame())
                    if (flying) flying->setPosition(flying->position() + flying->forward() * 14 * frameSeconds);
                const Image taken = picture();
                hasShown |= taken.pixels != bare.pixels;
                sheet.paste(taken, tile % columns * tileWidth, tile / columns * tileHeight);
                ++tile;
            }
            EXPECT_TRUE(hasShown) << path;
            if (effect->loop) effect->StopNotImmediate();
            const Ref<SceneObject> object = &effect->object();
            EXPECT_TRUE(runUntil([&] { return !object->isActive(); }, longestEffectSeconds)) << path << " doesn't end";
            object->destroyNow();
        }
        EXPECT_TRUE(writeFile(concat(programFolder(), "/shots/", sheetName, ".png"), sheet.image().encodePng()));
    }

    Ref<SceneObject> figure;
    Ref<Camera> camera;
};

TEST_F(EffectGalleryTest, BlowsAndHitsShowAndEnd) {
    show("EffectsOfBlows", {"slash_", "smash_", "hit_", "HIT_", "sfx_monster"}, 3, {0.05f, 0.14f});
}

TEST_F(EffectGalleryTest, ATrailFollowsTheBladeThroughItsSwing) {
    figure->setLocalEuler({0, 150, 0});
    camera->object().setPosition(Vec3::up - camera->object().forward() * 6);
    camera->target = nullptr;
    const Ref<ClipPlayer> motions = figure->getOrAdd<ClipPlayer>();
    motions->addClip(ReadAssetFile::Load<AnimationClip>("Model/animation/blade_attack1"), "swing");
    motions->play("swing");
    runFor(0.1f);
    const Ref<GameSFX> trail = SFXPools::Instance()->GetPoolSFX("trail_blade", true, SFXPools::CharacterFolder);
    const Ref<AttachBonePosition> hook = trail->object().get<AttachBonePosition>();
    hook->Target = figure;
    ASSERT_TRUE(hook->Attach(false));
    runFor(0.15f);
    screenshot("EffectOfATrail");

    const Ref<MeshRenderer> ribbon = trail->object().getBelow<MeshRenderer>();
    ASSERT_FALSE(ribbon->mesh->vertices.empty());
    EXPECT_THAT(ribbon->object().toWorld(ribbon->mesh->vertices[1].position),
                IsNear(hook->Bone->toWorld(Vec3::forward)));
    runFor(0.35f);
    EXPECT_FALSE(trail->object().isActive());
}

TEST_F(EffectGalleryTest, ProjectilesShowAndEnd) { show("EffectsInFlight", {"fly_"}, 4.1f, {0.13f, 0.28f}); }

TEST_F(EffectGalleryTest, HeroesSkillsShowAndEnd) {
    show("EffectsOfSkills1", {"sfx_aldric", "sfx_borin", "sfx_cassian", "sfx_elowen", "sfx_ignis", "sfx_isolde"}, 6,
         {0.12f, 0.26f});
    show("EffectsOfSkills2", {"sfx_kestrel", "sfx_lyra", "sfx_maren", "sfx_rowan", "sfx_seraphine", "sfx_thora"}, 6,
         {0.12f, 0.26f});
}

TEST_F(EffectGalleryTest, MonstersSkillsAndWarningsShowAndEnd) {
    show("EffectsOfMonsters", {"sfx_gloam", "warn_", "sfx_bom", "rune_"}, 6, {0.1f, 0.25f});
}

TEST_F(EffectGalleryTest, BuffsMarkersAndPickUpsShowAndEnd) {
    show("EffectsOfStates",
         {"buff_", "sfx_HPheal", "sfx_MPheal", "sfx_Skillheal", "sfx_ID_", "ID_", "sfx_charge", "sfx_dodge",
          "sfx_appear", "sfx_revive", "sfx_lobby"},
         2.4f, {0.25f, 0.7f});
    figure->setActive(false);
    show("EffectsOnTheGround",
         {"IP_", "Boss", "SFX_Convey", "sfx_HPball", "sfx_MPball", "sfx_Skillball", "sfx_drop_money02"}, 2.4f,
         {0.15f, 0.7f});
}

} // namespace
