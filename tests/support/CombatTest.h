#pragma once
#include "game/battle/ai/core/AIWarningData.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/buffs/BuffLists.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightSkill.h"
#include "game/battle/session/Scene3D.h"
#include "game/data/bsc/BscData.h"
#include "tests/support/GameTest.h"

/// A character that stands where it is put, notes what reaches it, and loses its buffs when it dies. It takes hits by
/// code of its own, which only books their numbers: guards, reactions and deaths are tested on the real characters of a
/// room.
class Dummy : public CharController {
public:
    CharacterAttribute& numbers() { return *CharAttr(); }
    ::Influence& engine() { return *Influence(); }
    /// The damage of each hit so far.
    List<int> damages() const;

    bool InterAct(InterActiveInfo& info) override;
    float ColliderRadius() override { return 0.5f; }
    float WorldBossFlyItemColliderRadius() override { return 0.5f; }
    bool DoAttack() override { return false; }
    bool DoSkill(int) override { return false; }
    bool DoDodge() override { return false; }
    int GetAttackLoop() const override { return 0; }
    void OnEventNextMotion_(BscFrameData&) override {}
    void AddAIWarning(const AIWarningData& warning) override {
        if (takesNotes) warnings.add(warning);
    }

    List<InterActiveInfo> received;
    List<AIWarningData> warnings;
    bool takesNotes = true;
};

/// The sample rows of the effect table that docs/combat.md lists.
struct Sample {
    // clang-format off
    enum : int {
        moreAD = 88001, moreHP, takesMore, healOnKill, manaOnKill, noStun, guts, extraDamage, revival, twenty,
        hasteWhenLow, poisonedBlade, slash, hundred, breakResist, moreArmour, fasterBlows, magicEdge, poison, stun, slow,
        freeze, otherAttacks, heal, mana, charge, regrowth, manaFlow, chargeFlow, blink,
        rageWhenHurt = 88032, arrows, comboRage, cooldownCut = 88036, cleanse, healBall, switchOn, shield,
        drain = 88042, dispel = 88044, grant, otherForm, showPart, counterPose, block, pierce,
        quiver = 88052, summon, summonWhenHurt, burstOnEnemy, burstAroundSelf
    };
    // clang-format on
};

/// Dummies in a scene without a battle: enough for attributes, areas and buffs. Every frame updates the living.
class CombatTest : public GameTest {
protected:
    /// The scene is a `BareScene` unless the fixture brings its own.
    explicit CombatTest(Ref<Scene3D> (*makeScene)() = nullptr);

    /// With 1000 health, 100 mana, 100 AD and AP, no defence and no critical hits, facing along z.
    Ref<Dummy> add(EICtrlType kind, Vec3 position);
    Ref<Dummy> ally(Vec3 position = {}) { return add(EICtrlType::Friend, position); }
    Ref<Dummy> foe(Vec3 position) { return add(EICtrlType::Monster, position); }

    static Ref<FightEffect> effect(int id, const Ref<Dummy>& owner);
    /// Puts a skill of these effects at that index.
    static Ref<FightSkill> teach(const Ref<Dummy>& owner, List<int> effectIDs, int index = 0);
    /// A whole circle of that radius, at full strength.
    static Ref<BscFrameData> sweep(float radius = 3);

    void frame(float seconds = frameSeconds, Drawing drawing = Drawing::skip) override;

    Ref<Scene3D> scene;
    List<Ref<Dummy>> dummies;
};
