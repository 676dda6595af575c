#include "game/ui/framework/manager/Surroundings.h"

#include "game/data/CommonData.h"
#include "game/lobby/screen/UILobby.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/player/PlayerVisit.h"
#include "game/model/quests/NewGuide.h"

namespace Surroundings {

namespace {

/// The lobby's screen, when the player steers through it.
Ref<UILobby> SteeredLobby() {
    const Ref<UILobby> lobby = UILobby::Instance();
    return lobby && The<PlayerVisit>().newLobbyTempControl() ? lobby : nullptr;
}

} // namespace

bool IsInBattle() { return BattleInfo::Instance()->inBattle; }

void CoverLobby() {
    const Ref<UILobby> lobby = SteeredLobby();
    if (!lobby) return;
    lobby->CancelPathFind();
    lobby->LockJoyStick();
}

void UncoverLobby() {
    const Ref<UILobby> lobby = SteeredLobby();
    if (!lobby) return;
    lobby->UnLockJoyStick();
    if (const Ref<LobbyMain> town = LobbyMain::Instance()) town->Hide3DObject(false);
}

void EnableLobbyJoystick(bool enabled) {
    const Ref<UILobby> lobby = SteeredLobby();
    const Ref<LobbyMain> town = LobbyMain::Instance();
    if (lobby && town && (!enabled || lobby->joystick)) town->EnableJoystick(enabled);
}

bool IsTutorialActive() { return NewGuide::Instance()->IsNewGuide(); }

bool TutorialWaitsForBack() {
    const NewGuide& guide = *NewGuide::Instance();
    return guide.IsCurTargetType("Back") && !guide.IsStranded();
}

// Only a lesson that begins in that window is looked for. Any other would talk over what the player has come to read.
void TellTutorialOfWindow(std::string_view objectName) {
    const auto beginsThere = [objectName](const NewGuide::NewGuideType& lesson) {
        return lesson.m_rows.findIf([objectName](const NewGuide::NewGuideCondition& condition) {
            return condition.m_sType == "OpenUI" && condition.m_sParam == objectName;
        });
    };
    NewGuide& tutorial = *NewGuide::Instance();
    if (tutorial.m_listType.findIf(beginsThere)) tutorial.CheckType();
}

} // namespace Surroundings
