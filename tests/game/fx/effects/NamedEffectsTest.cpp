/*
 * Walks through the takes in the battle data and loads the effects their records name, so that a
 * wrong name fails here. The kind of a record decides which of its SP fields are read as names.
 */
#include "game/assets/ReadAssetFile.h"
#include "game/battle/combat/projectiles/ProjectileComponent.h"
#include "game/data/bsc/BscDataParser.h"
#include "game/fx/effects/SFXPools.h"
#include "tests/support/GameTest.h"

namespace {

using NamedEffectsTest = GameTest;

// In a battle a missing effect only stays away, without a word in the log.
TEST_F(NamedEffectsTest, EveryEffectThatATakeNamesExists) {
    int projectiles = 0;
    const auto load = [](const std::string& name) {
        const Ref<SceneObject> effect = ReadAssetFile::Load<SceneObject>(concat(SFXPools::CharacterFolder, name));
        // Empty names and these two may load nothing. That does not help a FlyItem's SP2, which
        // must still yield an object with a ProjectileComponent.
        EXPECT_TRUE(effect || name.empty() || name == "ThunderCall" || name == "QTE") << name;
        return effect;
    };
    for (const auto& [key, take] : data.BscData().mFullDataList)
        for (const auto& [kind, records] : take->mDataList)
            for (const Ref<BscFrameData>& record : records) {
                using enum BscDataType;
                if (kind == Hit || kind == SFX || kind == FlyItem) load(record->SP1);
                if (kind == SFX) load(record->SP2);
                if (kind != FlyItem) continue;
                load(record->SP4);
                const Ref<SceneObject> shot = load(record->SP2);
                EXPECT_TRUE(shot && shot->get<ProjectileComponent>()) << key;
                ++projectiles;
            }
    // Without this, data with no projectile records at all would pass unnoticed.
    EXPECT_GT(projectiles, 0);
}

} // namespace
