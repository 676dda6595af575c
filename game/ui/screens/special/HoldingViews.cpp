#include "game/ui/screens/special/HoldingViews.h"

#include "engine/widgets/Widgets.h"
#include "game/model/heroes/Hero.h"
#include "game/model/special/NationalWarsManager.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/screens/rankings/PlayerPlate.h"
#include "game/ui/screens/team/UITeam.h"

DESCRIBE(HoldingLogSlot, Opponent, winSprite, whereLabel, timeLabel)

void HoldingLogSlot::Show(const Holding::Log& fight, const std::string& where) {
    Opponent->Show(fight.OpponentName, fight.OpponentLevel, concat(fight.OpponentIcon));
    ShowOutcome(*winSprite, fight.Win);
    whereLabel->setText(where);
    timeLabel->setText(ServerClock::ToDeviceTime(fight.ResultTime).format("yyyy/MM/dd HH:mm"));
}

namespace {

Ref<UITeam> OpenTeamScreen(std::string_view path, ShowWindowParam flags) {
    const Ref<SceneObject> window = TheWindows().ShowWindow(path, flags);
    if (!window) return nullptr;
    window->get<UITeam>()->isShowFightWindow = path == UITeam::EnemyPath;
    return window->get<UITeam>();
}

/// The purposes of these teams have the numbers under which they are saved.
void BeginChoice(UITeam& screen, int team, const Action& onChosen) {
    screen.Init(team, 0, onChosen, static_cast<TeamPurpose>(team));
}

} // namespace

void HoldingViews::ChooseTeam(int team, const Action& onChosen) {
    if (const Ref<UITeam> screen = OpenTeamScreen(UITeam::MinePath, ShowWindowParam::ePage))
        BeginChoice(*screen, team, onChosen);
}

void HoldingViews::ChooseAttackers(const MineWorld& mine, const Action& onChosen) {
    const Ref<UITeam> screen = OpenTeamScreen(UITeam::EnemyPath, ShowWindowParam::ePage);
    if (!screen) return;
    screen->SetWorldMineEnemyTeam(mine);
    BeginChoice(*screen, Game::UseTeamIndex::WorldMine, onChosen);
}

void HoldingViews::ChooseAttackers(const NationalWarsPlace& place, const Action& onChosen) {
    const Ref<UITeam> screen = OpenTeamScreen(UITeam::EnemyPath, ShowWindowParam::ePage);
    if (!screen) return;
    screen->SetNationalWarsEnemyTeam(place);
    BeginChoice(*screen, Game::UseTeamIndex::NationalWars, onChosen);
}

void NationalWarsManager::ChallengeResult(bool win, const Completion& onFinished) {
    const Action report{this, [this, win, onFinished] { ReportChallenge(win, onFinished); }};
    const Ref<UITeam> screen =
        nationalWarsDict.empty() ? nullptr : OpenTeamScreen(UITeam::MinePath, ShowWindowParam::eMask);
    if (!screen) return report();
    screen->isShowNationalWars = true;
    BeginChoice(*screen, Game::UseTeamIndex::NationalWars, report);
}
