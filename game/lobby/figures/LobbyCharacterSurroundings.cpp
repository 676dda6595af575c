#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/lobby/figures/LobbyCharacter.h"
#include "game/lobby/figures/LobbyCharacterAnimation.h"
#include "game/lobby/town/LobbyMain.h"

// What the player's hero notices as it walks: the building at which it stands, and the sounds in earshot.

namespace {

constexpr float selectPCDistance = 2;

} // namespace

// A building stays selected for as long as it is in reach. Of several new ones, the hero takes the one that it faces.
void LobbyCharacter::SearchForCharacters() {
    UpdateSoundAreas();
    if (const Ref<LobbyCharacter> selected = lobbyMain->currentSelectedNPC()) {
        if (!selected->Intersect(Position(), selectPCDistance)) lobbyMain->SetCurrentSelectedNPC(nullptr);
        return;
    }

    Ref<LobbyCharacter> best;
    float bestAlignment = 0;
    for (const Ref<LobbyCharacter>& figure : lobbyMain->MotionCharacters) {
        if (!figure->CanBeSelected() || !figure->Intersect(Position(), selectPCDistance)) continue;
        const float alignment = dot(Face(), (figure->Position() - Position()).normalized());
        if (best && alignment <= bestAlignment) continue;
        best = figure;
        bestAlignment = alignment;
    }
    if (best) lobbyMain->SetCurrentSelectedNPC(best);
}

bool LobbyCharacter::CanBeSelected() const {
    return lobbyType >= LobbyCharacterType::InfiniteDungeon && lobbyType <= LobbyCharacterType::FreeStamina &&
           versonEnable && CanInterAct() && object().isActive();
}

bool LobbyCharacter::Intersect(Vec3 center, float radius) { return shape && shape->intersection(center, radius); }

void LobbyCharacter::UpdateSoundAreas() {
    for (const Ref<LobbyCharacter>& figure : lobbyMain->MotionCharacters)
        if (figure != this && figure->LobbyCharAnimation)
            figure->LobbyCharAnimation->SetInSoundArea(distance(figure->Position(), Position()) < figure->AudioRadius);
}

bool LobbyCharacter::characterInSoundArea() const {
    return IsMainPC || (LobbyCharAnimation && LobbyCharAnimation->InSoundArea());
}
