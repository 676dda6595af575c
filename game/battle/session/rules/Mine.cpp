#include "game/battle/session/rules/Mine.h"

#include "engine/widgets/text/Translations.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/hud/panels/HUDMissionInfo.h"
#include "game/battle/session/PauseController.h"
#include "game/battle/session/rules/MineController.h"
#include "game/battle/session/rules/SpecialPauseCtrl.h"
#include "game/data/CommonData.h"

DESCRIBE(FightingBehavior::Mine, ("private"), playerScore, enemyScore, occupyValue, displayRate, onOccupyValue,
         addScore, displayValue, scoringSide, addScoreTime, toZeroTime)

namespace {

constexpr int usualFullBar = 1000;

} // namespace

namespace FightingBehavior {

bool Mine::Score::Add(int points) {
    const int before = std::exchange(shown, reached);
    reached = std::min(reached + points, maxScore);
    if (reached > shown) {
        stepSeconds = 1.0f / (reached - shown);
        sinceStep = 0;
        ++shown;
    }
    return shown != before;
}

bool Mine::Score::CountUp(float seconds) {
    if (shown == reached) return false;
    sinceStep += seconds;
    if (sinceStep <= stepSeconds) return false;
    sinceStep -= stepSeconds;
    ++shown;
    return true;
}

void Mine::BindMethods() {
    PVP::BindMethods();
    ShowUI = {this, [this] { ShowTimer({this, &Mine::TimeOut}); }};
    StartTimer = {this, [this] {
                      constexpr float taskSeconds = 7;
                      mainCtrl->FightState->StartTimer();
                      main->GameUI->m_ctrl->HUD_Bottom->ShowMission(Translations::text("HUDMineTask"), taskSeconds,
                                                                    HUDMissionInfo::Mission, true, true);
                  }};
}

void Mine::Init() {
    PVP::Init();
    onOccupyValue = TheTables().GetSettingList("RuneOccupyValue");
    addScore = TheTables().GetSettingList("RuneAddScore");
    // Without a threshold or its points nobody could win.
    if (onOccupyValue.empty()) onOccupyValue.add(usualFullBar);
    while (addScore.size() < onOccupyValue.size()) addScore.add(addScore.empty() ? 1 : addScore.back());
    object().add<SpecialPauseCtrl>()->Init(mainCtrl);
}

void Mine::ChangeOccupyValue(std::int64_t value) {
    const std::int64_t full = onOccupyValue.back();
    occupyValue = static_cast<int>(std::clamp(occupyValue + value, -full, full));
}

int Mine::CalculateScore() const {
    for (int i = onOccupyValue.size() - 1; i >= 0; --i)
        if (std::abs(displayValue) >= onOccupyValue[i]) return addScore[i];
    return 0;
}

void Mine::update() {
    if (result != EResult::None || !main->GameUI || mainCtrl->State() != ZephMainController::GameState::FIGHTING)
        return;
    if (enemyScore.shown == maxScore || playerScore.shown == maxScore) {
        Decide(enemyScore.shown == maxScore ? EResult::Lose : EResult::Win);
        return EndDisplay();
    }
    const float seconds = Clocks::scaled.delta() * PauseController::Instance()->TimeFlowSpeed();
    UpdateScores(seconds);
    if (toZeroTime) ReturnToMiddle(seconds);
    else FollowOccupation();
}

void Mine::UpdateScores(float seconds) {
    bool hasChanged = false;
    if (scoringSide != CampType::None && (addScoreTime += seconds) > 1) {
        addScoreTime -= 1;
        hasChanged = (scoringSide == CampType::PcCamp ? playerScore : enemyScore).Add(CalculateScore());
    }
    for (Score* score : {&enemyScore, &playerScore}) hasChanged |= score->CountUp(seconds);
    if (hasChanged) ShowScores();
}

void Mine::ShowScores() const {
    main->GameUI->ARAM_SetScoreLeft(playerScore.shown);
    main->GameUI->ARAM_SetScoreRight(enemyScore.shown);
}

// The side that has filled the bar goes on scoring at the top rate meanwhile.
void Mine::ReturnToMiddle(float seconds) {
    constexpr float returnSeconds = 3;
    *toZeroTime += seconds;
    main->GameUI->ARAM_SetBar(mix(displayRate, 0.5f, std::min(*toZeroTime / returnSeconds, 1.0f)));
    if (*toZeroTime <= returnSeconds) return;
    toZeroTime.reset();
    occupyValue = 0;
    displayRate = 0.5f;
}

void Mine::FollowOccupation() {
    constexpr float shiftSpeed = 0.1f;
    const int full = onOccupyValue.back();
    const float target = static_cast<float>(occupyValue + full) / (2 * full),
                step = shiftSpeed * Clocks::scaled.delta();
    displayRate = std::clamp(target, displayRate - step, displayRate + step);
    // A bar that has arrived shows the very value: a float may fall just short of a threshold.
    displayValue = displayRate == target ? occupyValue : truncateToInt(displayRate * 2 * full - full);

    const CampType leader = displayValue > 0 ? CampType::PcCamp : CampType::EnemyCamp;
    SetScoringSide(std::abs(displayValue) >= onOccupyValue.front() ? leader : CampType::None);
    if (std::abs(displayValue) >= full) ShowFullBar();
    main->GameUI->ARAM_SetBar(displayRate);
    for (const Ref<MineController>& rune : Runes()) rune->ColorControl(displayRate);
}

void Mine::SetScoringSide(CampType side) {
    if (std::exchange(scoringSide, side) == side) return;
    addScoreTime = 0;
    main->GameUI->ARAM_BlueScoreAddSFXActive(side == CampType::PcCamp);
    main->GameUI->ARAM_RedScoreAddSFXActive(side == CampType::EnemyCamp);
}

void Mine::ShowFullBar() {
    const bool isPlayers = scoringSide == CampType::PcCamp;
    toZeroTime = 0;
    for (const Ref<MineController>& rune : Runes()) isPlayers ? rune->ShowRuneBlue() : rune->ShowRuneRed();
    isPlayers ? main->GameUI->ARAM_ShowBlueFullSFX() : main->GameUI->ARAM_ShowRedFullSFX();
    main->GameUI->ARAM_ShowRuneFullInfo(scoringSide);
}

List<Ref<MineController>> Mine::Runes() const {
    List<Ref<MineController>> runes;
    for (const Ref<IController>& actor : main->iCtrlManager->Mines()) runes.add(actor.as<MineController>());
    return runes;
}

void Mine::TimeOut() {
    if (!Decide(EResult::Lose)) return;
    mainCtrl->StopSomeGameLogic();
    Scene3D::GoToLobbyScene(lingerSeconds, true, true);
}

void Mine::EndDisplay() {
    mainCtrl->StopSomeGameLogic();
    SetScoringSide(CampType::None);
    ClearStageForVerdict();
    const List<Ref<MineController>> runes = Runes();
    if (runes.empty()) return (void)run(ShowOutcome(nullptr));
    const Ref<MineController> rune = Random::shared().pick(runes);
    FlyCameraTo(rune->object(), {this, [this, rune] { run(ShowOutcome(rune)); }});
}

Routine Mine::ShowOutcome(Ref<MineController> rune) {
    if (rune) result == EResult::Win ? rune->ShowRuneBlue() : rune->ShowRuneRed();
    co_await seconds(1);
    AnnounceVerdict();
    Scene3D::GoToLobbyScene(verdictSeconds, false, false);
}

} // namespace FightingBehavior
