#include "engine/animation/AnimationClip.h"
#include "engine/assets/Folders.h"
#include "engine/audio/SoundClip.h"
#include "engine/render/Material.h"
#include "engine/scene/TreeReader.h"
#include "engine/widgets/Widgets.h"
#include "tests/support/EngineTest.h"

// Loads every file under content/. What is wrong with one is logged, which fails the test.

namespace {

template<class T> void load(std::string_view path) { Resources::load<T>(path); }

/// Sprites are looked up only when they are measured or drawn.
void measureSprites(SceneObject& top) {
    for (const Ref<Sprite>& sprite : top.allBelow<Sprite>(Search::includeInactive))
        if (!sprite->sprite().empty()) EXPECT_NE(sprite->imageSize(), Vec2()) << sprite->object().path();
}

void loadTemplate(std::string_view path) {
    if (const Ref<SceneObject> top = Resources::load<SceneObject>(path)) measureSprites(*copyDormant(*top));
}

void loadScene(std::string_view path) {
    const std::string file = concat(path, ".scene");
    const Result<Ref<SceneObject>> scene = readScene(*Resources::read(file), file);
    ASSERT_TRUE(scene) << scene.error();
    measureSprites(**scene);
}

void loadPicture(std::string_view path) { Resources::load<Texture>(path)->image(); }

void loadAtlas(std::string_view path) {
    const Ref<Atlas> atlas = Resources::load<Atlas>(path);
    atlas->texture();
    for (const std::string& picture : listFiles(concat(Folders::content, "/", path)))
        EXPECT_TRUE(atlas->find(withoutExtension(picture))) << picture << " isn't listed";
}

void loadJson(std::string_view path) {
    const Result<Value> parsed = parseJson(*Resources::read(concat(path, ".json")));
    EXPECT_TRUE(parsed) << parsed.error();
}

struct ContentKind {
    const char* name;
    List<std::string> extensions;
    void (*load)(std::string_view path);
};

const ContentKind contentKinds[] = {
    {"Templates", {".tree"}, loadTemplate},
    {"Scenes", {".scene"}, loadScene},
    {"Models", {".glb"}, load<SceneObject>},
    {"Clips", {".clip"}, load<AnimationClip>},
    {"Pictures", {".png", ".jpg"}, loadPicture},
    {"Atlases", {".atlas"}, loadAtlas},
    {"Fonts", {".font", ".ttf", ".otf"}, load<Font>},
    {"Sounds", {".ogg", ".wav"}, load<SoundClip>},
    {"Materials", {".material"}, load<Material>},
    {"ShaderNames", {".shader"}, load<Shader>},
    {"Json", {".json"}, loadJson},
};

/// Tables and shader sources have tests of their own.
const List<std::string> otherExtensions{".txt", ".bytes", ".glsl", ".md", ".license"};

std::string extensionOf(const std::string& file) { return file.substr(withoutExtension(file).size()); }

class ContentTest : public EngineTest, public testing::WithParamInterface<ContentKind> {};

TEST_P(ContentTest, LoadWithoutAnError) {
    for (const std::string& file : listFiles(Folders::content)) {
        SCOPED_TRACE(file);
        if (GetParam().extensions.contains(extensionOf(file))) GetParam().load(withoutExtension(file));
        EXPECT_THAT(takeErrors(), IsEmpty());
    }
}

INSTANTIATE_TEST_SUITE_P(Content, ContentTest, testing::ValuesIn(contentKinds),
                         [](const auto& info) { return info.param.name; });

using ContentFiles = EngineTest;

TEST_F(ContentFiles, AreAllOfAKindThatIsRead) {
    List<std::string> known = otherExtensions;
    for (const ContentKind& kind : contentKinds) known.append(kind.extensions);
    for (const std::string& file : listFiles(Folders::content)) EXPECT_TRUE(known.contains(extensionOf(file))) << file;
}

} // namespace
