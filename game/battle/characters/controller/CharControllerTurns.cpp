// One form of a hero makes way for another. Neither can be hit while its motion plays.
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/characters/controller/OpeningFinale.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"

void CharController::ExchangeIn() {
    if (IsChangingPC || IsDead()) return;
    object().setActive(true);
    IsChangingPC = true;
    SetCanInterAct(false);
    CharAnimation()->Play(AnimationID::EXCHANGE_IN, false, AnimationHandler::EWrapMode::ClampForeverOnce);
    run(IEExchangeIn());
    Influence()->PlayLoopSEs();
}

Routine CharController::IEExchangeIn() {
    while (CharAnimation()->IsPlayingExchangeIn() && !CharAnimation()->IsOverUsingTime() && !IsDead())
        co_await nextFrame();
    IsChangingPC = false;
    // Poison can kill one who can't be hit.
    SetCanInterAct(CharAttr()->HP() > 0);
}

void CharController::ExchangeOut() {
    if (IsChangingPC) return;
    SetCanInterAct(false);
    if (IsDead() || !object().isActive()) return OverExchangeOut();

    // Nobody steers it any more, and it would walk on as it last did.
    ResetDirectionVector();
    IsChangingPC = true;
    CharAnimation()->Play(AnimationID::EXCHANGE_OUT, false, AnimationHandler::EWrapMode::ClampForeverOnce);
    run(IEExchangeOut());
    Influence()->PauseLoopSEs();
}

Routine CharController::IEExchangeOut() {
    while (CharAnimation()->IsPlayingExchangeOut() && !CharAnimation()->IsOverUsingTime()) co_await nextFrame();
    // Its AI may have begun a blow in this very frame, which would be in the way of the next entrance.
    CharAnimation()->ResetToWait();
    OverExchangeOut();
    IsChangingPC = false;
}

void CharController::OverExchangeOut() {
    CharAnimation()->ReleaseSFXsOnPCOut();
    CharAnimation()->ReleaseSEs();
    object().setActive(false);
}

void CharController::EndOpening() { OpeningFinale::Begin(this); }
