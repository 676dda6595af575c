/*
 * Builds a battle controller whose own start and update do nothing, and puts it straight into the
 * fighting state. Dummies can then exchange blows through strike() or send projectiles through
 * launch(), both of which use the game's own combat code. A test that needs ground calls enter(),
 * which adds a dungeon with one room around the given grid.
 */
#include "tests/support/combat/SkirmishTest.h"

#include "game/battle/combat/projectiles/ProjectileComponent.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/battle/flow/start/ZephLoadingState.h"
#include "game/fx/effects/GameSFX.h"
#include "tests/support/BareRoom.h"

namespace {

class Skirmish : public ZephMainController {
public:
    // Answers from a field, so setBattleType() can change the type in the middle of a test.
    Game::BattleType eBattleType() const override { return type; }

    Game::BattleType type = Game::BattleType::Normal;

private:
    void whenStarted() override {}
    void update() override {}
};

Ref<Scene3D> beginSkirmish() {
    const Ref<Skirmish> battle = SceneObject::create("Control")->add<Skirmish>();
    // The states lie on an object that is switched off, so that none of them runs.
    const Ref<SceneObject> idle = SceneObject::create("States");
    // Switched off before the components are added, so that they are never part of an active
    // object.
    idle->setActive(false);
    battle->LoadState = idle->add<ZephLoadingState>();
    battle->AVGState = idle->add<ZephAvgState>();
    battle->FightState = idle->add<ZephFightingState>();
    battle->DropDataManager = idle->add<DropManager>();
    // Comes last, when the states that the controller refers to are in place.
    battle->ChangeState(ZephMainController::GameState::FIGHTING);
    return battle;
}

} // namespace

SkirmishTest::SkirmishTest() : CombatTest(beginSkirmish) {}

void SkirmishTest::enter(const BareRoom& room) {
    // The load state is used only to reach the inactive object, so the dungeon and its room do not
    // run either.
    SceneObject& idle = battle->LoadState->object();
    battle->Dungeon = idle.add<Dungeon>();
    battle->Dungeon->State = Dungeon::RoomState::Normal;
    battle->Dungeon->SetCurrentRoom(idle.add<DungeonRoom>());
    battle->Dungeon->CurrentRoom()->gridSystem = room.grid;
}

void SkirmishTest::setBattleType(Game::BattleType type) { scene.as<Skirmish>()->type = type; }

void SkirmishTest::strike(const Ref<Dummy>& attacker, const Ref<FightSkill>& skill, const Ref<BscFrameData>& event) {
    // The event goes directly to the attacker's engine, so no animation has to reach its attack
    // point first.
    attacker->engine().OnEventAttackPoint2_(*event, skill, &attacker->object(), nullptr, attacker->numbers());
}

Ref<BscFrameData> SkirmishTest::ball() {
    const Ref<BscFrameData> event = sweep(0.5f);
    event->isFlyItem = true;
    event->IP7 = 1, event->IP9 = -1;
    event->FP2 = 0.01f, event->FP3 = 2, event->FP6 = 10;
    return event;
}

Ref<ProjectileComponent> SkirmishTest::launch(const Ref<Dummy>& owner, const Ref<BscFrameData>& event,
                                              std::string_view effectName) {
    // Adds the skill only if the owner has none under 1, so later launches share it, and one that
    // a test has put there beforehand stays.
    owner->engine().flyItemSkillMap.tryAdd(1, make<FightSkill>(SkillTable{1, {Sample::hundred}}, owner, 1, 0));
    const Ref<GameSFX> effect = owner->CharAnimation()->CreateCharacterPoolSFX(
        effectName, Game::ETransformType::None, AnimationHandler::ESFXType::FlyItem, false);
    // Position and rotation are set before Init, so the projectile begins at its owner and faces
    // the same way.
    effect->object().setPosition(owner->Position());
    effect->object().setRotation(owner->object().rotation());
    const Ref<ProjectileComponent> projectile = effect->object().get<ProjectileComponent>();
    projectile->Init(owner, event, effect);
    return projectile;
}
