#pragma once
#include "game/battle/combat/skills/EffectCounters.h"
#include "game/battle/combat/skills/SkillTypes.h"
#include "game/data/rows/SkillRows.h"

class CharacterAttribute;
class CharController;
class FightSkill;
class IController;
class PCController;

/// A row of the effect table as one character has it: its values at that character's level, what it will need when it
/// fires, and the counters that decide when that is. It does nothing by itself; `Influence` asks `CheckCondition`, acts
/// by the skill type, and then calls `PayCost`.
///
///     const auto effect = make<FightEffect>(EffectTable(id), owner);
///     effect->Init(level, skillIndex);
class FightEffect : public Object, public EffectCounters {
public:
    /// What keeps a fleeing treasure goblin from being knocked back.
    static constexpr int resistKnockBackEffectID = 60011041;

    FightEffect(EffectTable row, const Ref<CharController>& owner);
    /// Reads the values of the level, and builds the second effect, the skill or the hero's other form that the row
    /// names, so that nothing is built in mid-fight.
    void Init(int effectLevel, int index);

    // The row

    int EffectID() const { return Effect.EffectID; }
    int SkillType() const { return Effect.SkillType; }
    int EffectType() const { return Effect.EffectType; }
    int Attr1() const { return Effect.Attr1; }
    int Attr2() const { return Effect.Attr2; }
    const std::string& StringAttr1() const { return Effect.StringAttr1; }
    const std::string& StringAttr2() const { return Effect.StringAttr2; }
    /// `StringAttr1` as a list of ids or motions, for the kinds of effect that have one there.
    const List<int>& ListedIDs() const { return listedIDs; }
    /// It calls up a pose model, which plays the take named in `StringAttr1`.
    bool MakesPose() const { return SkillType() == SkillTypes::PassivePose || SkillType() == SkillTypes::Pose; }
    bool IsSpecial() const { return SkillType() >= SkillTypes::FirstSpecial && SkillType() <= SkillTypes::LastSpecial; }
    int TargetType() const { return Effect.TargetType; }
    int StackLimit() const { return Effect.StackLimit; }
    float DelayStartTime() const { return Effect.DelayStartTime; }
    bool Equals(const FightEffect& other) const { return EffectID() == other.EffectID(); }

    // Its values at its level

    int Value() const { return m_EffectValue.Value; }
    /// A chance in percent.
    int Rate() const { return m_EffectValue.HitPercent; }
    /// Draws from 0 to 99; true unless that is above the rate, so a rate of 50 passes 51 times in 100.
    bool RollRate() const { return Rate() >= Random::shared().range(0, 100); }
    float CoolDown() const { return static_cast<float>(m_EffectValue.CoolDown); }
    int MPCost() const { return m_EffectValue.MPCost; }
    int HPPercentCost() const { return m_EffectValue.HPPercentCost; }
    int ArrowCost() const { return m_EffectValue.ArrowCost; }
    float LifeTimeLimit() const {
        return m_EffectValue.SkillLifeTime >= 0 ? m_EffectValue.SkillLifeTime : Effect.LifeTime;
    }
    /// The damage that it starts from; 0 unless it is a damage effect.
    int Power() const;

    // When it fires

    /// An inactive effect counts nothing and never fires. Switching it on starts its counters afresh.
    bool Actived() const { return _Actived; }
    void SetActived(bool active);
    void Reset();
    bool NoneCondition() const { return Effect.Condition.size() == 1 && Effect.Condition[0] == ConditionKinds::None; }
    bool CheckConditionExist(int kind) const { return Effect.Condition.contains(kind); }
    bool CheckConditionExistDead() const { return CheckConditionExist(ConditionKinds::Died); }
    static int ConditionKindOf(SpecialBuffTime moment);
    /// Whether its special buff is meant for that moment.
    bool IsMeantFor(SpecialBuffTime moment) const;
    /// 0 without a condition of that kind.
    int GetConditionValue(int kind) const;
    /// The conditions on whoever acts. A projectile's copy of the attributes may stand in for the actor's own.
    bool CheckCondition(IController& actor);
    bool CheckCondition(IController& actor, const CharacterAttribute& attributes);
    /// The conditions on a target.
    bool CheckCondition2(IController& target);
    /// Uses up what the conditions of `CheckCondition` have counted.
    void PayCost();
    void SetOnEventAttackPoint(int blowDamage, int kills, int hits);
    void ResetOnEventAttackPoint() { SetOnEventAttackPoint(0, 0, 0); }

    EffectTable Effect;
    EffectValueTable m_EffectValue;
    /// What its buff shows when it begins, and what a blink shows.
    std::array<List<Game::SkillSFXTable>, 2> m_SFXTable;
    Ref<CharController> Owner;
    int skillIndex = 0, level = 0;
    Ref<FightEffect> pPreCreateEffect;
    Ref<FightSkill> pPreCreateSkill;
    /// It waits in the scene, switched off.
    Ref<PCController> pPreCreatePCtrl;

private:
    void PreCreateEffect();
    void PreCreateSkill();
    void PreCreateForm();
    bool Check(IController& actor, const CharacterAttribute* attributes, const List<int>& kinds,
               const List<int>& values);
    bool Holds(int kind, int value, IController& actor, const CharacterAttribute* attributes) const;

    bool _Actived = true;
    /// When its timer last began, in game time.
    double time = 0;
    List<int> listedIDs;
};
