#include "game/fx/rendering/ShaderSettings.h"

#include "engine/render/GraphicsQuality.h"
#include "engine/render/Shader.h"
#include "tests/support/EngineTest.h"

using ShaderSettingsTest = EngineTest;

TEST_F(ShaderSettingsTest, FiguresFollowTheQualityDownAndUpAgain) {
    const struct {
        const char *worn, *lowest, *otherwise;
    } cases[] = {
        {"Toon Shader/Outlined", "Toon Shader/Toon Detail", "Toon Shader/Outlined"},
        {"Toon Shader/Toon Detail", "Toon Shader/Toon Detail", "Toon Shader/Outlined"},
        {"Toon Shader/Toon Detail Alpha", "Toon Shader/Toon Detail Alpha", "Toon Shader/Cut Outlined"},
        {"Toon Shader/Toon Dye Outlined Flashing By Tex", "Toon Shader/Toon Dye Flashing By Tex",
         "Toon Shader/Toon Dye Outlined Flashing By Tex"},
        {"Ghost/RimGhost", "Ghost/RimGhost", "Ghost/RimGhost Fake Self-Illumination"},
        {"Dissolve/Dissolve_TexturCoords", "Custom/Dye", "Custom/Dye"},
        {"Custom/DyeWithShadow", "Custom/DyeWithShadow", "Custom/DyeWithShadow"},
    };
    for (const int level : {3, 0, 1, 2}) {
        GraphicsQuality::level = level;
        for (const auto& [worn, lowest, otherwise] : cases) {
            const Ref<Shader> shader = Shader::named(worn);
            const std::string expected = level == 0 ? lowest : otherwise;
            EXPECT_EQ(ShaderSettings::GetCurrentQualityShader(shader)->name, expected) << level;
            EXPECT_EQ(ShaderSettings::GetLowQualityShader(shader)->name,
                      shader->name.starts_with("Toon") ? lowest : expected);
        }
    }
    EXPECT_FALSE(ShaderSettings::GetCurrentQualityShader(nullptr));
}

TEST_F(ShaderSettingsTest, SceneryAndWetFloorsFollowItToo) {
    const struct {
        int level;
        const char *opaque, *translucent, *wet;
    } cases[] = {{0, "Mobile/Diffuse", "Custom/Mobile/Transparent/Diffuse", "Mobile/Diffuse"},
                 {1, "Mobile/Diffuse", "Transparent/Diffuse", "Skyrook/RealtimeReflectionInWaterFlow"},
                 {3, "Diffuse", "Transparent/Diffuse", "Skyrook/RealtimeReflectionInWaterFlow"}};
    for (const auto& [level, opaque, translucent, wet] : cases) {
        GraphicsQuality::level = level;
        EXPECT_EQ(ShaderSettings::GetCurrentSceneShader(Shader::named("Bumped Specular"))->name, opaque);
        EXPECT_EQ(ShaderSettings::GetCurrentSceneShader(Shader::named("Transparent/Diffuse"))->name, translucent);
        EXPECT_EQ(ShaderSettings::rainShader()->name, wet);
    }
    EXPECT_TRUE(ShaderSettings::SceneShader(Shader::named("Mobile/Diffuse")));
    EXPECT_FALSE(ShaderSettings::SceneShader(Shader::named("Transparent/Diffuse")));
}

TEST_F(ShaderSettingsTest, ListsWhatAMaterialCanEndUpWith) {
    const auto listed = [](const char* name) {
        List<Ref<Shader>> shaders;
        ShaderSettings::AddToList(shaders, name);
        List<std::string> names;
        for (const Ref<Shader>& shader : shaders) names.add(shader->name);
        return join(names, ", ");
    };
    EXPECT_EQ(listed("Toon Shader/Toon Detail Alpha"), "Toon Shader/Toon Detail Alpha, Toon Shader/Cut Outlined");
    EXPECT_EQ(listed("Custom/Dye"), "Custom/Dye, Custom/DyeWithShadow");
    EXPECT_EQ(listed("Ghost/RimGhost"), "Ghost/RimGhost Fake Self-Illumination, Ghost/RimGhost");
    EXPECT_EQ(listed("Transparent/Downsample"), "Transparent/Downsample");
    EXPECT_EQ(listed("Sky/Gradient"), "");
}
