#include "engine/animation/AnimationClip.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Folders.h"
#include "engine/render/Texture.h"
#include "game/assets/ReadAssetFile.h"
#include "game/assets/ResourcesLoader.h"
#include "game/assets/TextureSave.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/foundation/pools/NewObjectPool.h"
#include "tests/support/EngineTest.h"

namespace {

class LocalAssetsTest : public EngineTest {};

TEST_F(LocalAssetsTest, AShippedBundleIsFoundByTheDigestOfItsFileName) {
    Folders::content = Folders::data + "/app";
    // printf Hero | md5sum
    ASSERT_TRUE(writeFile(ReadAssetFile::streamAssetsPath() + "e0a67c8c63f8f7362917abef6ca24c6b",
                          BundleContent{"Hero", {{"Hero.txt", "shipped"}}}.pack()));
    addFile("Near/Hero.txt", "built in");
    EXPECT_EQ(ReadAssetFile::Load<TextAsset>("Near/Hero")->text, "built in");
    EXPECT_EQ(ReadAssetFile::Load<TextAsset>("Far/Hero")->text, "shipped");
    EXPECT_FALSE(ReadAssetFile::Load<Texture>("Far/Hero") || ReadAssetFile::Load("Far/Villain") ||
                 ReadAssetFile::Load("Far/"));
}

TEST_F(LocalAssetsTest, PicturesAreSavedInTheDataFolderOnly) {
    const Texture picture(Image::filled(3, 2, Color::green));
    ASSERT_TRUE(TextureSave::SaveTextureToFile(picture, "poster.png"));
    EXPECT_EQ(TextureSave::LoadTextureFromFile("poster.png")->image().at(2, 1), Color::green);
    EXPECT_FALSE(TextureSave::SaveTextureToFile(picture, "../poster.png"));
    TextureSave::RemoveClinetFile("poster.png");
    EXPECT_FALSE(TextureSave::LoadTextureFromFile("poster.png"));
}

class WarmUpCounter : public Component {
public:
    static inline int copies = 0;
    static const Type description;

private:
    void whenCreated() override { ++copies; }
};
DESCRIBE(WarmUpCounter)

class PreloadTest : public EngineTest {
protected:
    PreloadTest() {
        for (const std::string& path : paths)
            if (path != "Model/Lost") addFile(path + ".tree", "Top\n  + WarmUpCounter");
    }

    /// Answers how many files were done after each frame, and "!" for the completion.
    std::string preload(ResourcesLoader& by) {
        std::string trace;
        int done = 0;
        ResourcesLoader::Listener listener;
        listener.onLoadProgress = {nullptr, [&](int count, int) { EXPECT_EQ(count, ++done); }};
        listener.onLoadComplete = {nullptr, [&](float) { trace += "!"; }};
        by.Load(paths, listener, 3);
        for (int i = 0; i < 4; ++i, frame()) trace += concat(done);
        return trace;
    }

    const List<std::string> paths{"Model/Imp",      "Model/Ogre", "Model/Lost",         "Model/Animation/Walk",
                                  "SFX/Fire/Spark", "SFX/Smoke",  "UILocal/Prefabs/Bar"};
    const Ref<ResourcesLoader> loader = SceneObject::create("Battle")->add<ResourcesLoader>();
};

TEST_F(PreloadTest, ReadsThreeFilesAFrameAndWarmsEachUpOnce) {
    EXPECT_EQ(preload(*loader), "036!7");
    EXPECT_EQ(WarmUpCounter::copies, 5);
    EXPECT_THAT(logged, testing::Contains("Thread3, (X) Model/Lost is not exist."));
    EXPECT_EQ(World::roots().size(), 1);

    EXPECT_EQ(preload(*loader), "6!777");
    EXPECT_EQ(preload(*SceneObject::create("Next")->add<ResourcesLoader>()), "036!7");
    EXPECT_EQ(WarmUpCounter::copies, 5);
}

TEST_F(PreloadTest, KeepsAClipAsAClipAndAModelAsAnObject) {
    loader->Load({"Model/animation/run", "Model/Sample/Hero"}, {}, 3);
    frames(2);
    EXPECT_TRUE(loader->GetAsset("Model/animation/run").as<AnimationClip>());
    EXPECT_TRUE(loader->GetAsset("Model/Sample/Hero").as<SceneObject>());
}

TEST_F(PreloadTest, KeepsEffectsByFileNameUntilNoRoomNeedsThem) {
    preload(*loader);
    const auto pool = SceneObject::create("Pool")->add<NewObjectPool<NPCController>>();
    for (const char* model : {"Imp", "Ogre"}) pool->AddSource(model, SceneObject::create(model)->add<NPCController>());
    addFile("SFX/Ice/Spark.tree", "Top");
    loader->GetAsset("SFX/Ice/Spark");
    EXPECT_THAT(takeErrors(), ElementsAre("key : Spark is allready exist."));
    EXPECT_EQ(loader->GetSFXAsset("Spark", "SFX/"), loader->GetAsset("SFX/Fire/Spark"));

    loader->UpdateMap(paths, {"Model/Ogre"});
    EXPECT_FALSE(loader->GetSFXAsset("Spark", "SFX/"));
    EXPECT_FALSE(pool->IsContainsSource("Imp"));
    EXPECT_TRUE(pool->IsContainsSource("Ogre"));
}

} // namespace
