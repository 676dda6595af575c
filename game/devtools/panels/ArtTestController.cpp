#include "game/devtools/panels/ArtTestController.h"

#include "engine/render/Camera.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/controls/TouchJoystickAdapter.h"
#include "game/battle/session/PauseController.h"
#include "game/model/heroes/Hero.h"

DESCRIBE(ArtTestController, Create, ("private"), _pJoystick)

Ref<ArtTestController> ArtTestController::Create(int heroID) {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle) throw Fault("An art test needs a battle to walk in.");
    Ref<Hero> hero;
    const Ref<SceneObject> body = CharMaker::CreateHero(heroID, hero)
                                      ? CharMaker::CreateRemotePlayerCharacter(hero->m_HeroData.m_sModelName, nullptr)
                                      : nullptr;
    if (!body) throw Fault(concat("There is no hero ", heroID, "."));
    body->getOrAdd<CharacterAttribute>();
    body->getOrAdd<::CharAnimation>();
    const Ref<ArtTestController> walker = body->add<ArtTestController>();
    walker->Init({.skillIDs = hero->GetSkillIDs(), .Hero = hero});
    walker->PlaceAt(battle->MainPC()->Position() + Vec3::right);
    return walker;
}

void ArtTestController::Init_() {
    CharController::Init_();
    _pJoystick = ZephMainController::Instance()->JoystickAdapter;
}

void ArtTestController::update() {
    constexpr float floorHeight = 0.1f;
    if (!_pJoystick) return;
    UpdateControlMovement();
    UpdateMove(false);
    if (IsDead()) CharAnimation()->PlayDead();
    else if (IsMoving() && EnabledMove()) CharAnimation()->CrossFadeMove();
    else CharAnimation()->CrossFadeWait();
    SetPosition({Position().x, floorHeight, Position().z});
}

void ArtTestController::UpdateControlMovement() {
    constexpr float turnRate = 15;
    const Vec2 stick = _pJoystick->GetMove();
    SetJoystickDirectionVector({});
    if (stick == Vec2()) return;
    if (EnabledFace()) {
        const Quat view = ZephMainController::Instance()->Camera3D()->object().rotation();
        const Vec3 wanted = MathFormula::Flat(view * Vec3{stick.x, 0, stick.y}).normalized();
        const float share = std::min(turnRate * Clocks::scaled.delta(), 1.f);
        SetFace(mix(Quat::lookingAlong(Face()), Quat::lookingAlong(wanted), share) * Vec3::forward);
    }
    const float speed = MotionMoveSpeed() > 0 ? MotionMoveSpeed() : MoveSpeed();
    if (EnabledMove())
        SetJoystickDirectionVector(Face() *
                                   (speed * Clocks::scaled.delta() * PauseController::Instance()->TimeFlowSpeed()));
}
