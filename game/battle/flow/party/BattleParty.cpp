#include "game/battle/flow/party/BattleParty.h"

#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/BattlePlaces.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/fx/cameras/SmoothFollow.h"

Ref<PCController> BattleParty::HeroAt(const ActorList& team, int slot) { return team.valueOr(slot).as<PCController>(); }

Ref<PCController> BattleParty::Enlist(ICtrlManager& actors, const Ref<Hero>& source, EICtrlType kind, CampType camp) {
    const Ref<SceneObject> body = source ? CharMaker::CreateCharacter(source, kind, camp, true) : nullptr;
    if (!body) {
        DebugFight::LogError(source ? "player == null" : "hero == null");
        return nullptr;
    }
    const Ref<PCController> hero = body->get<PCController>();
    Enlist(actors, hero);
    return hero;
}

void BattleParty::Enlist(ICtrlManager& actors, const Ref<PCController>& hero) {
    actors.AddController(hero);
    hero->TeamIndex = actors.OfKind(hero->eICtrlType).size() - 1;
    hero->object().setActive(false);
    hero->SetCanInterAct(false);
}

void BattleParty::RestoreToLife(ICtrlManager& actors, const Ref<PCController>& hero) {
    CharacterAttribute& numbers = *hero->CharAttr();
    numbers.SetHP(numbers.MaxHP());
    numbers.SetMP(numbers.MaxMP());
    hero->UpdateHUDValue();
    hero->SetHUDDead(false);
    hero->UpdateCurrentHUDStatus();
    if (!actors.GetGroupByCamp(hero->Camp(), true)->contains(hero)) actors.CampGroupAddItem(hero);
}

void BattleParty::ReviveAt(ICtrlManager& actors, const Ref<PCController>& hero, Vec3 place) {
    RestoreToLife(actors, hero);
    hero->DoRevive();
    hero->ResetDeadTime();
    hero->Update_ARAM_Type_MaxHp();
    ZephMainController::SetARAMName(hero);
    ZephMainController::PutOnTheGround(*hero, place);
    hero->object().setActive(true);
    hero->setEnabled(true);
    hero->ResetAI();
    hero->ResetToWait();
}

void BattleParty::GlideTo(SmoothFollow& rig, PCController& hero) {
    constexpr float focusSeconds = 0.25f, focusSpeed = 50;
    if (rig.object().parent() || rig.IsUsingCamera()) return;
    rig.FocusOn(&hero.object(), nullptr, nullptr, nullptr, false, true, nullptr);
    rig.SetWaitingTerm(focusSeconds);
    rig.SetCameraMoveSpeed(focusSpeed);
}

int BattleParty::NextMinePlace(CampType side) {
    int& next = side == CampType::EnemyCamp ? RuneEnemyPosIndex : RunePlayerPosIndex;
    return std::exchange(next, (next + 1) % BattlePlaces::minePCPos.size());
}

const BattleParty::Forms* BattleParty::GetExchangeList(const IController& character) const {
    for (const Forms& group : exchangeMap)
        for (const Ref<PCController>& form : group)
            if (form.get() == &character) return &group;
    return nullptr;
}
