// Two kinds of arrow: the one that guides the player to the exit, and the coloured marks under the heroes' feet.
#include "game/assets/ResourcesLoader.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/cameras/BattleCameras.h"
#include "game/battle/flow/cameras/CutIns.h"
#include "game/battle/flow/cameras/GroundMarks.h"
#include "game/battle/hud/world/LeaderArrow.h"

void ZephMainController::ResetEnableLeaderArrow() { cameras->enableLeaderArrow.fill(true); }

void ZephMainController::EnableLeaderArrow(EleaderArrowEenableType who, bool allowed) {
    cameras->enableLeaderArrow[static_cast<int>(who)] = allowed;
    RefreshLeaderArrowEnable();
}

void ZephMainController::RefreshLeaderArrowEnable() {
    const bool allowed = std::ranges::all_of(cameras->enableLeaderArrow, std::identity());
    if (leaderArrow) leaderArrow->object().setActive(allowed && !HasTwoTeams() && !cameras->cutIns->HasTheCamera());
}

bool ZephMainController::HasLeaderArrow2() const { return leaderArrow.as<LeaderArrow2>() != nullptr; }

void ZephMainController::MarkWithArrow(PCController& hero) {
    const bool isOpponent = hero.teamType == TeamType::Enemy;
    if (const Ref<LeaderArrow> mark =
            GroundMarks::Make(*loader(), isOpponent ? GroundMarks::opponent : GroundMarks::ally, &hero.object()))
        (isOpponent ? EnemyArrows : PCArrows).add(mark);
}

void ZephMainController::OpenPCSkillArrow(const Ref<SceneObject>& hero) {
    GroundMarks::Replace(*loader(), PCArrows, hero, GroundMarks::ultraSkill);
    GroundMarks::Replace(*loader(), EnemyArrows, hero, GroundMarks::ultraSkill);
}

void ZephMainController::ClosePCSkillArrow(const Ref<SceneObject>& hero) {
    GroundMarks::Replace(*loader(), PCArrows, hero, GroundMarks::ally);
    GroundMarks::Replace(*loader(), EnemyArrows, hero, GroundMarks::opponent);
}

void ZephMainController::DisableAllPCArrow() {
    for (const Ref<LeaderArrow>& mark : PCArrows)
        if (mark) mark->object().destroy();
}

void ZephMainController::ClearArrowsList() {
    PCArrows.clear();
    EnemyArrows.clear();
}
