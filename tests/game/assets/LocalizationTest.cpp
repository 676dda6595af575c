#include "engine/widgets/Widgets.h"
#include "engine/widgets/text/Translations.h"
#include "game/assets/ABAssetModel.h"
#include "game/assets/localization/LanguageButton.h"
#include "game/assets/localization/Languages.h"
#include "game/assets/localization/LocalizationEx.h"
#include "game/assets/localization/LocalizationTable.h"
#include "game/assets/localization/SpriteLocalization.h"
#include "tests/support/GameTest.h"

namespace {

class LocalizationTest : public GameTest {
protected:
    static std::string table(std::string_view rows) {
        return concat("Table: 1\nDimension: 1, 0, 3\nRawData:\nKey,en-US,zh-CN\n", rows);
    }

    LocalizationTest() {
        addFile("Table/Localization/LocalString.txt", table("LS1,Dawn,黎明"));
        addFile("Table/Localization/HerodataContent.txt", table("Hero1,Aria,艾莉亚"));
    }

    const Ref<SceneObject> camera = instantiate("UI/Kit/Root")->find("Camera");
};

TEST_F(LocalizationTest, ATableLosesItsHeaderBlankLinesAndOuterCommas) {
    EXPECT_EQ(LocalizationEx::ConvertTableToCSV("a\r\nb\n\nc\nKey,en\r\n,UI1,One,,\n\n,,,\nUI2,Two\n"),
              "Key,en\nUI1,One\n\nUI2,Two");
    EXPECT_EQ(LocalizationEx::ConvertTableToCSV("a"), "");

    LocalizationTable mapping;
    mapping.ParseText("Table: 1\nDimension: 1, 2, 2\nRawData:\nLanguges,en\nsun,Sun\nsun,Star\n");
    EXPECT_THAT(*mapping.languges, ElementsAre("en"));
    EXPECT_THAT(mapping.allMappingData.at("sun"), ElementsAre("Star"));
}

TEST_F(LocalizationTest, LoadedTextsShowAfterAReload) {
    LocalizationEx::LoadResourceTable(true);
    EXPECT_FALSE(LocalizationEx::ResourceLoaded());
    frame();
    LocalizationEx::SetLanguage(Languages::ENG);
    const Ref<Label> title = spawn("Title\n  + Label key=LS1", camera)->get<Label>();
    const Ref<Label> name = spawn("Name\n  + Label key=Hero1", camera)->get<Label>();
    EXPECT_EQ(title->text() + name->text(), "DawnHero1");

    std::optional<bool> complete;
    LocalizationEx::SetResourceTable(LocalizationEx::BuiltInTable, table("LS1,Daybreak,破晓"));
    LocalizationEx::LoadAssetBundleTable({nullptr, [&](bool all) { complete = all; }}, true);
    frames(14);
    EXPECT_EQ(complete, std::nullopt);
    frame();
    EXPECT_EQ(complete, true);
    LocalizationEx::ReloadTableFiles();
    EXPECT_EQ(title->text() + name->text(), "DaybreakAria");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Hero1")));
}

TEST_F(LocalizationTest, AMissingTableIsReportedAndTheOthersAreInstalled) {
    ABAssetModel::DefaultBaseURL = "/nowhere";
    ABAssetModel::Initialize({{"UIContent", "Texts"}}, {});
    std::optional<bool> complete;
    LocalizationEx::LoadAssetBundleTable({nullptr, [&](bool all) { complete = all; }}, false);
    ASSERT_TRUE(runUntil([&] { return complete.has_value(); }));
    EXPECT_EQ(complete, false);
    LocalizationEx::SetLanguage(Languages::CHS);
    EXPECT_EQ(Translations::text("Hero1"), "艾莉亚");
}

TEST_F(LocalizationTest, ChoosingALanguageRedrawsLabelsAndAtlases) {
    for (const auto& [atlas, color] : {std::pair{"Banner", Color::red}, {"Banner_CN", Color::blue}}) {
        addFile(concat("UILocal/Atlas/", atlas, ".atlas"), "motto");
        addFile(concat("UILocal/Atlas/", atlas, "/motto.png"), Image::filled(8, 8, color).encodePng());
    }
    setTable(data.mAtlasSetting, "Name,en-US,zh-CN\nBanner,\"\",Banner_CN");
    setTable(data.mLanguageProfile, "Language,Label,Sprite\nzh-CN,简体中文,\"\"");
    LocalizationEx::LoadResourceTable(false);
    LocalizationEx::SetLanguage(Languages::ENG);
    spawn("Motto at=0,200\n  + Sprite atlas=UILocal/Atlas/Banner sprite=motto size=100,100\n  + SpriteLocalization",
          camera);
    spawn("Title at=0,100\n  + Label key=LS1", camera);
    const auto choose = [](const std::string& code, Ref<LanguageButton> button) {
        LocalizationEx::SetLanguage(code);
        LocalizeAtlasesAndFonts(code);
        button->SetState(true);
    };
    const Ref<LanguageButton> button = instantiate("UILocal/Prefabs/LanguageButton", camera)->get<LanguageButton>();
    button->init("zh-CN", choose);
    EXPECT_EQ(screenshot().at(480, 120), Color::red);

    EXPECT_THAT(play("tap LanguageButton\nprint Title\nprint LanguageButton/label"), ElementsAre("黎明", "简体中文"));
    EXPECT_TRUE(button->State());
    EXPECT_EQ(screenshot("language-chosen").at(480, 120), Color::blue);

    choose("en-US", button);
    EXPECT_EQ(screenshot().at(480, 120), Color::red);
}

} // namespace
