#include "game/battle/contents/zones/RecoveryPoint.h"

#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/ZephMainController.h"

DESCRIBE(RecoveryPoint, camp, radius, HpRecoverySFXPath, MpRecoverySFXPath, ("private"), perSecond, time_,
         aramTowerAddHPPercent, aramTowerAddMPPercent, isSetTowerData)

void RecoveryPoint::SetTowerData() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    isSetTowerData = true;
    aramTowerAddHPPercent = battle->aramTowerAddHPPercent;
    aramTowerAddMPPercent = battle->aramTowerAddMPPercent;
    perSecond = battle->aramTowerAddHPSecond;
}

void RecoveryPoint::update() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle || battle->State() != ZephMainController::GameState::FIGHTING) return;
    if (!isSetTowerData) SetTowerData();
    time_ += BattleFrameSeconds();
    if (time_ < perSecond) return;
    time_ -= perSecond;

    const ActorList* side = BattleActors().GetGroupByCamp(camp, true);
    for (int i = 0; side && i < side->size(); ++i) {
        const Ref<CharController> character = (*side)[i].as<CharController>();
        if (!character || !character->object().isActive() || !character->CanInterAct()) continue;
        if ((character->Position() - object().position()).length() <= radius) Restore(*character);
    }
}

void RecoveryPoint::Restore(CharController& character) const {
    CharacterAttribute& attributes = *character.CharAttr();
    const auto show = [&character](std::string_view effect) {
        character.CharAnimation()->CreateCharacterPoolSFX(effect, Game::ETransformType::Parent,
                                                          AnimationHandler::ESFXType::Other);
    };
    if (aramTowerAddHPPercent != 0 && attributes.HP() < attributes.MaxHP()) {
        attributes.SetPercentHP(aramTowerAddHPPercent);
        show(HpRecoverySFXPath);
    }
    if (aramTowerAddMPPercent != 0 && attributes.MP() < attributes.MaxMP()) {
        attributes.SetPercentMP(aramTowerAddMPPercent);
        show(MpRecoverySFXPath);
    }
}
