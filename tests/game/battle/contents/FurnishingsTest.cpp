/*
 * Looks up the models of loot, breakable objects and traps by name, checks their parts and their
 * entries in the tables, and leaves a picture of some of them. look() builds the floor, the light
 * and the camera, so it has to come before the picture is taken, while row() only places models
 * and hands them back for further checks.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Resources.h"
#include "engine/physics/Colliders.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/contents/drops/TreasureManager.h"
#include "game/battle/contents/objects/DObjectController.h"
#include "game/battle/contents/traps/TrapInterface.h"
#include "game/data/CommonData.h"
#include "tests/support/GameTest.h"

// Holds the models of drops, breakable objects, traps and chests to what the game expects of them.

namespace {

class FurnishingsTest : public GameTest {
protected:
    /// Sets the models out in a row, as the battle's camera would see them.
    static List<Ref<SceneObject>> row(std::string_view folder, const List<std::string>& names, float z, float gap) {
        List<Ref<SceneObject>> models;
        for (const std::string& name : names) {
            // The size is read before the model is added, so it is this model's index, and the row
            // is centered on zero: three names with a gap of 2 stand at -2, 0 and 2.
            const float x = (models.size() - (names.size() - 1) / 2.f) * gap;
            // The short name is set because the sound table is searched by it later.
            models.add(instantiate(concat(folder, name)))->name = name;
            models.back()->setLocalPose({x, 0.1f, z}, Quat::fromEuler({0, 160, 0}));
        }
        return models;
    }

    void look(float distance) {
        openDisplay();
        spawn(
            "Floor turn=90,0,0 scale=60,60\n  + MeshRenderer shape=quad material={shader=Unlit/Opaque _Color=#8a9a68}");
        spawn("Sun turn=50,-30,0\n  + Light");
        const auto eye = spawn("Eye tag=MainCamera turn=40,0,0\n  + Camera fieldOfView=35 clear=color");
        // Steps back from a point one unit above the origin, so that point stays in the middle at
        // any distance. With 17 the eye is about 11.9 high and 13 back.
        eye->setPosition(Vec3::up - eye->forward() * distance);
    }
};

TEST_F(FurnishingsTest, EveryItemHasADropOfEachQualityWithItsArcAndSounds) {
    List<std::string> models;
    for (const int id : TheTables().mItemTable.GetIDList()) {
        const std::string model = TheTables().mItemTable.GetValue(id, "Item_DropModel", "");
        // A heal ball is shown by an effect and has no qualities, so it is checked at once and
        // kept out of the list.
        if (DropManager::HealBallsContains(concat(id))) EXPECT_TRUE(Resources::load<SceneObject>("SFX/" + model)) << id;
        else if (!models.contains(model)) models.add(model);
    }
    for (const std::string& model : models)
        for (int quality = 1; quality <= 6; ++quality) {
            // A model whose name already holds a quality is used as it stands, and its six passes
            // look at the same one. Any other gets the suffix of each quality in turn.
            const std::string name = TreasureManager::ContainQualityName(model)
                                         ? model
                                         : concat(model, TreasureManager::qualityName[quality]);
            const Ref<SceneObject> drop = Resources::load<SceneObject>("Model/drop/" + name);
            // Fatal, because the next check goes through the pointer.
            ASSERT_TRUE(drop) << name;
            EXPECT_THAT(drop->getBelow<ClipPlayer>()->clips, testing::SizeIs(1)) << name;
            EXPECT_TRUE(TheTables().mDropSoundTable.HasKey(name)) << name;
        }

    look(17);
    row("Model/drop/ID_drop_", {"bag_white", "head_green", "armor_blue", "shoe_purple", "hand_gold", "sword01_red"}, 0,
        2);
    row("Model/drop/", {"ID_drop_gold03_gold_loop", "ID_drop_gold05_gold", "buff_power", "buff_haste"}, -2.5f, 2.4f);
    row("Model/treasure_chest/ID_treasure_chest0", {"1", "1_small", "2_small", "3_small", "4_small"}, 3, 2.4f);
    runFor(1);
    screenshot("Drops");
}

TEST_F(FurnishingsTest, BreakableObjectsHaveFragmentsAndTrapsATriggerBox) {
    look(30);
    List<Ref<SceneObject>> breakables = row("Model/Dobject/", {"Barrel", "Crate", "Vessel"}, -4, 2);
    // The gap of 16 puts these two at x -8 and 8. They join the list before the loop, so they are
    // held to the same rules.
    breakables.append(row("Model/Dobject/", {"Nexus_Dawn", "Nexus_Gloam"}, 4, 16));
    for (const auto& model : breakables) {
        EXPECT_TRUE(TheTables().mObjectTable.m_mapEntry.ContainsKey(model->get<DObjectController>()->monsterID));
        EXPECT_TRUE(TheTables().mDObjectSoundTable.HasKey(model->name)) << model->name;
        EXPECT_GE(model->allBelow<RigidBody>().size(), 4) << model->name;
    }
    for (const auto& model : row("Model/Trap/", {"Tower_Dawn", "Trap_Spikes", "Tower_Gloam"}, 1, 3.6f)) {
        EXPECT_TRUE(TheTables().mObjectTable.m_mapEntry.ContainsKey(model->get<TrapInterface>()->monsterID));
        EXPECT_TRUE(TrapController::GetTriggerBox(*model)) << model->name;
    }
    // Stands here for the picture only. A single model is placed at x 0, whatever the gap.
    row("Model/Mine/", {"Rune_Stone"}, 5, 0);
    runFor(1);
    screenshot("Fixtures");
}

} // namespace
