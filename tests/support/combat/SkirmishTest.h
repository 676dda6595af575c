#pragma once
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/session/rules/Manager.h"
#include "tests/support/CombatTest.h"

class BareRoom;
class ProjectileComponent;

/// Dummies in a battle that is being fought, but has no dungeon, rounds or HUD: enough for conditions, blows and
/// projectiles.
class SkirmishTest : public CombatTest {
protected:
    SkirmishTest();

    /// Makes its grid the battle's ground.
    void enter(const BareRoom& room);
    void setBattleType(Game::BattleType type);
    static void strike(const Ref<Dummy>& attacker, const Ref<FightSkill>& skill,
                       const Ref<BscFrameData>& event = sweep());
    /// A small ball that flies straight on at 10 units a second for two seconds, and ticks in every frame.
    static Ref<BscFrameData> ball();
    /// Each of its hits deals 100.
    static Ref<ProjectileComponent> launch(const Ref<Dummy>& owner, const Ref<BscFrameData>& event,
                                           std::string_view effectName = "fly_nature");

    const Ref<ZephMainController> battle = scene.as<ZephMainController>();
    const Ref<FightingBehavior::Manager> rules = FightingBehavior::Manager::CreateInstance(*scene);
};
