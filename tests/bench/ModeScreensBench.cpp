#include "game/model/special/WorldBossManager.h"
#include "game/ui/screens/stages/hubs/UIAdventure.h"
#include "game/ui/screens/stages/hubs/UISelectDifficult.h"
#include "game/ui/screens/team/UITeam.h"
#include "game/ui/screens/trials/boss/UIBossMain.h"
#include "tests/bench/WindowBudgets.h"
#include "tests/support/FeatureTest.h"

namespace {

using ModeScreensBench = WithWindowBudgets<FeatureTest>;

TEST_F(ModeScreensBench, FromTheHubToTheTeam) {
    constexpr auto mask = ShowWindowParam::eMask;
    prepare({"populate", "veteran"});
    player.worldBossManager->GetWorldBoss({});
    settle();
    const ValueList opponents = server.ask("arena/init")["data"].list();
    const std::pair<const char*, std::function<void()>> screens[] = {
        {"the adventure hub", [&] { windows.ShowWindow<UIAdventure>(mask); }},
        {"a cave's difficulties", [] { UISelectDifficult::Open(2001, 0); }},
        {"the stage map", [] { ScreenLinks::Campaign.Open(mask); }},
        {"a stage's pop-up", [] { ScreenLinks::LevelInfo.Open(mask, 100108); }},
        {"the formation screen", [&] { windows.ShowWindow<UITeam>(mask)->Init(12, 0, {}, TeamPurpose::EnterFight); }},
        {"the wardrobe", [&] { ScreenLinks::HeroSkin.Open(mask, player.GetHeroByID(10101)); }},
        {"the endless dungeon", [] { ScreenLinks::Endless.Open(mask, 0); }},
        {"the expedition", [] { ScreenLinks::Expedition.Open(mask); }},
        {"the world boss", [&] { windows.ShowWindow<UIBossMain>(mask); }},
        {"the arena", [&] { ScreenLinks::Arena.Open(mask, {.rank = "41", .opponents = opponents}); }},
        {"the ranked lanes", [] { ScreenLinks::AramRank.Open(mask, {.seasonSeconds = 3600}); }},
        {"the guilds' lanes", [] { ScreenLinks::AramGuild.Open(mask, {.seasonSeconds = 3600}); }},
        {"the lanes' story", [] { ScreenLinks::AramStory.Open(mask); }},
        {"formation PvP", [&] { ScreenLinks::FormationArena.Open(mask, ValueList()); }}};
    for (const auto& [name, open] : screens) measureWindow(name, open);
}

} // namespace
