#include "game/battle/session/ResumeManager.h"

#include "game/battle/characters/hero/PCController.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/session/PauseController.h"
#include "game/foundation/logging/DebugFight.h"

DESCRIBE(ResumeManager, ("private"), pCtrls, resumeTimes)

void ResumeManager::Add(const Ref<PCController>& hero, double resumeTime) {
    pCtrls.add(hero);
    resumeTimes.add(resumeTime);
}

void ResumeManager::Resume(const Ref<PCController>& hero) {
    for (int i = pCtrls.size() - 1; i >= 0; --i)
        if (pCtrls[i] == hero) return Resume_(i);
    DebugFight::LogError("the pc you want to resume not in the resume list .");
}

void ResumeManager::update() {
    for (int i = pCtrls.size() - 1; i >= 0; --i)
        if (resumeTimes[i] < PauseController::Instance()->CtrlTime()) Resume_(i);
}

void ResumeManager::Resume_(int index) {
    resumeTimes.removeAt(index);
    if (const Ref<PCController> hero = pCtrls.removeAt(index)) ZephMainController::ReviveHero(hero);
}
