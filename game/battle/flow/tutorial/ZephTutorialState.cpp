#include "game/battle/flow/tutorial/ZephTutorialState.h"

#include "engine/assets/Preferences.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/start/ZephLoadingState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/session/PauseController.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "game/fx/effects/GameSFX.h"
#include "game/session/Main.h"

DESCRIBE(ZephTutorialState, ("private"), IsMovieScreen, EnablePopEnemy, EnableJoystick, EnableAutoBtn, ForceCutscene,
         WaitTaskWalk, SFX, mainCtrl, tableDatas, sources, tutorials, index, TutorialsDoneCallback, isInsideTask,
         InitButtonState, WaitTaskTalk, WaitMovieScreenDisplay, WaitCompleteDisplay, CameraTask, WaitClickButton,
         waitTime, pressBtnLock, moveLock, pressFollowUp, successDisplay, hideTalkFrameCount, target, lastShiftPoint,
         actors, actor)

namespace {

bool FiresFor(const FTutorialTable& row, FTutorialTable::ETiming timing, std::optional<std::int64_t> argument) {
    return row.eTiming == timing && (!argument || row.TimingArg == *argument);
}

bool ShowsASuccess(const FTutorialTable& row) {
    using enum FContentTable::ECtrlValueType;
    return row.Contains(FContentTable::ETask::CtrlValue, static_cast<int>(Complete), static_cast<int>(Complete2),
                        static_cast<int>(Complete3));
}

} // namespace

Ref<ZephTutorialState> ZephTutorialState::CreateInstance(ZephMainController& battle,
                                                         const List<Ref<FTutorialTable>>& rows, int initButtonType) {
    const Ref<ZephTutorialState> lessons = battle.object().add<ZephTutorialState>();
    lessons->Init(battle, rows, initButtonType);
    return lessons;
}

void ZephTutorialState::Init(ZephMainController& battle, const List<Ref<FTutorialTable>>& rows, int initButtonType) {
    mainCtrl = &battle;
    tableDatas = rows;
    Buttons().AddAction({this, &ZephTutorialState::OnButtonClick});
    if (initButtonType == 1) InitButtonState = {this, &ZephTutorialState::InitButtonType1};
    if (initButtonType == 2) InitButtonState = {this, &ZephTutorialState::InitButtonType2};
    Reset();
    PrepareSource();
}

void ZephTutorialState::Reset() {
    HoldTheBattle(false);
    index = 0;
    tutorials.clear();
    sources = tableDatas;
    for (const Ref<FTutorialTable>& row : sources) row->Reset();
    Load();
    IsMovieScreen = false;
    EnableJoystick = EnableAutoBtn = true;
    RefreshButtonState();
}

void ZephTutorialState::ChangeRoom() {
    EndAllWaits();
    if (const Ref<GameSFX> marker = std::exchange(SFX, nullptr)) marker->Discard();
    if (const Ref<PCController> onStage = std::exchange(actor, nullptr)) {
        onStage->object().setActive(false);
        mainCtrl->iCtrlManager->RemoveController(onStage);
    }
    HideTalk();
    Reset();
}

void ZephTutorialState::End() {
    tableDatas.clear();
    ChangeRoom();
}

void ZephTutorialState::EndAllWaits() {
    stopRoutines();
    Buttons().EnableButtonRapidFire(WaitClickButton, true);
    SetWaitClickButton(EButton::None);
    WaitTaskTalk = WaitTaskWalk = WaitMovieScreenDisplay = WaitCompleteDisplay = CameraTask = false;
    pressBtnLock = moveLock = ForceCutscene = false;
    waitTime = 0;
}

void ZephTutorialState::TriggerTutorials(ETiming timing, std::optional<std::int64_t> argument, const Action& done) {
    if (IsDone()) HoldTheBattle(true);
    const auto fires = [=](const Ref<FTutorialTable>& row) { return FiresFor(*row, timing, argument); };
    for (const Ref<FTutorialTable>& row : sources)
        if (fires(row)) tutorials.add(row);
    sources.removeIf(fires);
    TutorialsDoneCallback[timing] = done;
    DoneHandle(timing);
    RunTasks();
}

bool ZephTutorialState::Contains(ETiming timing, std::optional<std::int64_t> argument) const {
    return sources.findIf([=](const Ref<FTutorialTable>& row) { return FiresFor(*row, timing, argument); });
}

bool ZephTutorialState::Contains(FContentTable::ETask task, int taskArgument) const {
    return sources.findIf([=](const Ref<FTutorialTable>& row) { return row->Contains(task, taskArgument); });
}

void ZephTutorialState::update() {
    if (pressBtnLock) {
        // Who lies dead can't obey, and only time brings the next hero in.
        CharController& hero = *mainCtrl->MainPC();
        PauseController::Instance()->SetTutorialPause(!hero.IsDead() && !hero.IsChangingPC);
    }
    RunTasks();
}

void ZephTutorialState::RunTasks() {
    // A wait that ends inside the task that began it would otherwise run that task a second time.
    if (isInsideTask) return;
    while (!IsDone() && !IsWait() && mainCtrl->MainCameraCtrl->CanDoTutorial() &&
           !PauseController::Instance()->UIPause()) {
        const Ref<FTutorialTable> row = tutorials[index];
        row->Update({this, [this](const FContentTable& task, FTutorialTable::EType rowKind) {
                         isInsideTask = true;
                         guarded(concat("A task of the lesson ", task.ID), [&] { DoTask(task, rowKind); });
                         isInsideTask = false;
                     }});
        if (!row->IsDone()) continue;
        ++index;
        DoneHandle(row->eTiming);
        Save();
    }
}

void ZephTutorialState::DoneHandle(ETiming timing) {
    for (int queued = index; queued < tutorials.size(); ++queued)
        if (tutorials[queued]->eTiming == timing) return;
    if (IsDone() && WaitClickButton == EButton::None) HoldTheBattle(false);
    std::exchange(TutorialsDoneCallback[timing], nullptr).callIfSet();
}

void ZephTutorialState::Resume() {
    // After a row that ends with a press or a walk, no report may ever come to let the enemies in.
    if (Done()) HoldTheBattle(false);
    RunTasks();
}

void ZephTutorialState::HoldTheBattle(bool held) {
    mainCtrl->SetAutoAIEnable(ZephMainController::EAutoAIEnable::Tutorial, !held);
    EnablePopEnemy = !held;
}

bool ZephTutorialState::IsWait() const {
    return WaitTaskTalk || WaitClickButton != EButton::None || WaitTaskWalk || WaitMovieScreenDisplay ||
           WaitCompleteDisplay || CameraTask || WaitTaskActor() || Clocks::scaled.now() < waitTime;
}

void ZephTutorialState::Save() const {
    List<int> finished, stored;
    for (int i = 0; i < index; ++i) {
        finished.add(tutorials[i]->FContentID);
        if (ShowsASuccess(*tutorials[i])) stored = finished;
    }
    Preferences::setText(Key::accountID, Main::PlayerUniqueLabel());
    Preferences::setText(Key::doneTutorials, toJson(Value::listOf(stored)));
}

void ZephTutorialState::Load() {
    for (const int id : ZephLoadingState::GetDoneTutorialsList()) {
        const Ref<FTutorialTable>* found =
            sources.findIf([id](const Ref<FTutorialTable>& row) { return row->FContentID == id; });
        if (!found) continue;
        const Ref<FTutorialTable> row = tutorials.add(*found);
        row->JumpTo(row->FContents.size());
        sources.remove(row);
        ++index;
    }
}

void ZephTutorialState::DeleteSave() {
    Preferences::remove(Key::accountID);
    Preferences::remove(Key::doneTutorials);
}
