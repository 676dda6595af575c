#include "game/battle/flow/tutorial/ZephTutorialState.h"

#include "engine/assets/Preferences.h"

DESCRIBE(ZephTutorialState, ("private"), Done, IsMovieScreen, EnablePopEnemy, ForceCutscene, ForceAnimation,
         WaitTaskWalk, EnableJoystick, EnableAutoBtn, SFX)

void ZephTutorialState::DeleteSave() {
    Preferences::remove("TutorialAccountID");
    Preferences::remove("DoneTutorials");
}

// Unfinished: the rest is what holds for as long as there are no tasks.

Ref<ZephTutorialState> ZephTutorialState::CreateInstance(ZephMainController&, const List<Ref<FTutorialTable>>&, int) {
    return nullptr;
}

void ZephTutorialState::TriggerTutorials(ETiming, std::optional<std::int64_t>, const Action& done) { done.callIfSet(); }

bool ZephTutorialState::Contains(ETiming, std::optional<std::int64_t>) const { return false; }

bool ZephTutorialState::Contains(FContentTable::ETask, int) const { return false; }

void ZephTutorialState::SetGridSystem() {}

void ZephTutorialState::ChangeRoom() {}

void ZephTutorialState::HideTalk() {}

void ZephTutorialState::FaceTarget() {}

bool ZephTutorialState::CanMove() const { return true; }
