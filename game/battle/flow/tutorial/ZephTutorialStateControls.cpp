#include "engine/physics/Colliders.h"
#include "game/assets/ResourcesLoader.h"
#include "game/audio/GameSoundManager.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/dungeon/navigation/geometry/Rectangle.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/tutorial/ZephTutorialState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/controls/HUDButton.h"
#include "game/battle/hud/controls/HUDLevelOption.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/hud/team/HUDCharacter.h"
#include "game/battle/hud/team/HUDCharacterState.h"
#include "game/battle/session/PauseController.h"
#include "game/fx/effects/GameSFX.h"
#include "game/model/battle/BattleInfo.h"

namespace {

using enum EButton;

void ShowButtons(const ButtonManager& buttons, std::initializer_list<EButton> kinds, bool shown) {
    for (const EButton kind : kinds)
        if (const Ref<HUDButton> button = buttons.GetButton(kind)) button->SetActive(shown);
}

bool HasArrived(PCController& hero, const Rectangle& spot) {
    const CharAnimation& motion = *hero.CharAnimation();
    return Rectangle::PointToRectangle(hero.Position(), spot) && (motion.IsPlayingWait() || motion.IsPlayingMove());
}

} // namespace

ButtonManager& ZephTutorialState::Buttons() const { return *mainCtrl->GameUI->buttonManager; }

// What is locked

void ZephTutorialState::RefreshButtonState() {
    Buttons().EnableAllButton(true);
    InitButtonState.callIfSet();
    UpdateButtonState();
}

void ZephTutorialState::InitButtonType1() {
    for (const EButton portrait : {CharBtn1, CharBtn2, CharBtn3}) Buttons().EnableButton(portrait, false);
    ShowButtons(Buttons(), {AttackBtn, DodgeBtn, SkillBtn1, SkillBtn2, SkillBtn3, PauseBtn, AutoBtn}, false);
    SetEnableAutoBtn(false);
    SetEnableJoystick(false);
}

void ZephTutorialState::InitButtonType2() {
    if (const Ref<HUDButton> portrait = Buttons().GetButton(CharBtn2)) portrait->SetChangeColorWhenEnabling(true);
    Buttons().EnableButton(CharBtn2, false);
}

void ZephTutorialState::UpdateButtonState() {
    for (const Ref<FTutorialTable>& row : tutorials)
        for (const Ref<FContentTable>& task : row->FContents) {
            if (!task->IsDone) return;
            if (task->eTask == FContentTable::ETask::Walk) SetEnableJoystick(true);
            if (task->eTask == FContentTable::ETask::PressBtn) EnableTaught(static_cast<EButton>(task->TaskArg));
        }
}

void ZephTutorialState::EnableTaught(EButton button) {
    if (!IsValid(button)) return;
    if (button == AutoBtn) mainCtrl->GameUI->m_ctrl->HUD_LevelOption->buttonAutoEnable_auto = true;
    Buttons().EnableButton(button, true);
}

bool ZephTutorialState::IsValid(EButton button) const {
    return button == SkillBtn123 || button == CharBtn123 || Buttons().GetButton(button);
}

void ZephTutorialState::SetEnableJoystick(bool enable) {
    EnableJoystick = enable;
    mainCtrl->GameUI->ToggleHUDByIndex(HUDGameUI::Stick, enable, enable, enable);
}

void ZephTutorialState::SetEnableAutoBtn(bool enable) {
    EnableAutoBtn = enable;
    mainCtrl->GameUI->ToggleHUDByIndex(HUDGameUI::AutoButton, enable, enable, enable);
}

// Pressing a button

void ZephTutorialState::PressButton(EButton button, EDirection direction) {
    if (!IsValid(button)) return;
    if (button == DodgeBtn || button == SkillBtn123) return EnableTaught(button);
    if (button != CharBtn123) return ShowBtnArrow(button, direction);

    BattleInfo::Instance()->isSpecialHideHeroIcon = false;
    const List<Ref<HUDCharacter>>& portraits = mainCtrl->GameUI->m_ctrl->HUD_PlayerStats->character;
    for (int i = 1; i < portraits.size(); ++i) portraits[i]->object().setActive(true);
    // A lone hero has nobody to switch to, and the press would never come.
    if (IsValid(CharBtn2)) ShowBtnArrow2(CharBtn2, CharBtn3);
}

void ZephTutorialState::ShowBtnArrow(EButton button, EDirection direction) {
    pressBtnLock = true;
    Buttons().ShowBtnArrow(button, direction);
    Buttons().EnableAllButton(false);
    EnableTaught(button);
    Buttons().RefreshCD(button);
    SetWaitClickButton(button);
    Buttons().EnableButtonRapidFire(button, false);
}

void ZephTutorialState::ShowBtnArrow2(EButton first, EButton second) {
    ShowBtnArrow(first, EDirection::Down);
    Buttons().ShowBtnArrow(second, EDirection::Up);
    EnableTaught(second);
    Buttons().RefreshCD(second);
    ShowButtons(Buttons(), {AttackBtn, DodgeBtn, SkillBtn1, SkillBtn2, SkillBtn3}, true);
}

void ZephTutorialState::SetWaitClickButton(EButton button) {
    WaitClickButton = button;
    PauseController::Instance()->SetTutorialPause(button != None);
}

void ZephTutorialState::OnButtonClick() {
    if (WaitClickButton != None && pressFollowUp.isDone()) pressFollowUp = run(WaitButtonDoSomething());
}

Routine ZephTutorialState::WaitButtonDoSomething() {
    pressBtnLock = false;
    Buttons().EnableButtonRapidFire(WaitClickButton, true);
    RefreshButtonState();
    PauseController::Instance()->SetTutorialPause(false);
    if (WaitClickButton == SkillBtn3) moveLock = true;

    if (WaitClickButton == AttackBtn && ForceCutscene) {
        // The lift refuses the hero while a lesson runs, unless this is still set.
        mainCtrl->InterActCutsceneObject(mainCtrl->MainPC());
        ForceCutscene = false;
    } else {
        // The motion's time runs back when another motion begins, and that ends the wait too.
        for (float seen = 0; IsPressActing(); co_await nextFrame()) {
            const float played = mainCtrl->MainPC()->CharAnimation()->PlayingAnimationTime();
            if (played < std::exchange(seen, played)) break;
        }
    }
    moveLock = false;
    SetWaitClickButton(None);
    // The next task may await another press, which must find this follow-up over.
    pressFollowUp = {};
    Resume();
}

bool ZephTutorialState::IsPressActing() const {
    const CharAnimation& motion = *mainCtrl->MainPC()->CharAnimation();
    switch (WaitClickButton) {
    case CharBtn1:
    case CharBtn2:
    case CharBtn3: return mainCtrl->IsChangingPC(static_cast<int>(WaitClickButton) - static_cast<int>(CharBtn1));
    case AttackBtn: return motion.IsPlayingAttack();
    case SkillBtn1:
    case SkillBtn2:
    case SkillBtn3: return motion.IsPlayingSkill();
    default: return false;
    }
}

// Striking a target

void ZephTutorialState::SetFaceTarget(EFaceTargetType type) {
    const bool isChest = type == EFaceTargetType::Chest;
    if (!isChest && type != EFaceTargetType::DObject) return;
    const ICtrlManager& all = *mainCtrl->iCtrlManager;
    CharController& hero = *mainCtrl->MainPC();
    target = mainCtrl->SelectNearestTarget(hero, hero.Position(), isChest, isChest ? all.Chest() : all.DObjects(),
                                           ZephMainController::AnyRange, true, true, true, true);
}

void ZephTutorialState::FaceTarget() {
    const Ref<IController> faced = std::exchange(target, nullptr);
    if (!faced) return;
    PCController& hero = *mainCtrl->MainPCCtrl();
    hero.SetFace(faced->Position() - hero.Position());
    hero.CloseUserMovingController();
    moveLock = true;
    if (WaitClickButton == None) run(UnlockAfterAttack());
}

Routine ZephTutorialState::UnlockAfterAttack() {
    do co_await nextFrame();
    while (mainCtrl->MainPC()->CharAnimation()->IsPlayingAttack());
    moveLock = false;
}

// Walking

void ZephTutorialState::ShowWalkPoint1(Vec3 point) {
    constexpr float lookSeconds = 2, flightSpeed = 10;
    if (SFX) SFX->Discard();
    const Ref<SceneObject> marker = instantiate(mainCtrl->loader()->GetAsset(WalkMarkerPath).as<SceneObject>());
    marker->setPosition(point);
    SFX = marker->getOrAdd<GameSFX>();
    SFX->Init();
    const auto lightUp = [this] {
        if (SFX) SFX->Play();
        GameSoundManager::Instance()->PlaySoundSE("ID_Portal");
    };
    FlyTo(marker, lookSeconds, flightSpeed, {this, lightUp}, {});
}

Routine ZephTutorialState::ShowWalkPoint2() {
    using ZephAI = ZephMainController::EAutoAIEnable;
    const Ref<BoxCollider> box = SFX ? SFX->object().get<BoxCollider>() : nullptr;
    if (!box) co_return;
    mainCtrl->SetAutoAIEnable(ZephAI::Tutorial, true);
    WaitTaskWalk = true;
    Buttons().EnableAllButton(false);
    SetEnableJoystick(true);
    Buttons().ShowJoystickBtnArrow();

    const Rectangle spot(*box);
    do co_await nextFrame();
    while (!HasArrived(*mainCtrl->MainPCCtrl(), spot));

    Buttons().HideBtnArrow(ButtonManager::EArrowPriority::Joystick);
    if (const Ref<GameSFX> marker = std::exchange(SFX, nullptr)) {
        marker->m_DestoryWhenStop = true;
        marker->StopNotImmediate();
    }
    RefreshButtonState();
    WaitTaskWalk = false;
    mainCtrl->SetAutoAIEnable(ZephAI::Tutorial, false);
    Resume();
}
