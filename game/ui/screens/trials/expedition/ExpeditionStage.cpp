#include "game/ui/screens/trials/expedition/ExpeditionStage.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "game/ui/framework/AnimationExtensions.h"
#include "game/ui/framework/hints/CUIHint.h"

DESCRIBE(ExpeditionStage, type, uiLevel, ani, LoopSFX, OpenSFX, StartSFX, ClearSprite, Hint, Collider, Number,
         ("optional"), RockAni)

void ExpeditionStage::Show(State state) {
    Collider->setEnabled(false);
    LoopSFX->setActive(false);
    OpenSFX->setActive(false);
    StartSFX->setActive(state == State::ahead);
    ClearSprite->setActive(state == State::cleared);
    Hint->setActive(state == State::current && CUIHint::IsHintActive(HintType::eExpedition));
    if (RockAni) RockAni->object().setActive(state != State::cleared);
}

Routine ExpeditionStage::ClearTheRoad() {
    if (!RockAni) co_return;
    RockAni->object().setActive(true);
    co_await AnimationExtensions::PlayToEnd(RockAni, "UIexpedition_rock_start");
    RockAni->object().setActive(false);
}

Routine ExpeditionStage::OpenDoor() {
    LoopSFX->setActive(true);
    OpenSFX->setActive(true);
    const bool isCheckpoint = type == UILevel::LevelType::CP;
    co_await AnimationExtensions::PlayToEnd(ani, isCheckpoint ? "ID_infDungeon_door02_direct"
                                                              : "ID_infDungeon_door01_stay_w");
    Collider->setEnabled(true);
    co_await seconds(0.5f);
    OpenSFX->setActive(false);
}
