#pragma once
#include "game/battle/combat/CombatTypes.h"

class AudioObject;
class CharacterAttribute;
class CharController;
class FightEffect;
class GameSFX;

namespace Game {

struct SkillSFXTable;

/// Something that lies on a character for a while: a bonus, a poison, a shield. It is made from an effect, and known by
/// that effect's id: a character never carries two of one id.
///
///     added        the character's `Influence` puts it on the list of its kind and, for most kinds, calls `Active`
///     every frame  `Update`; once `IsExpired`, it is taken off the list and `UnDo` is called
///     added again  `StackUP` undoes it and activates it with one stack more; at the stack limit `ResetBuff` only
///                  starts its time again
///
/// All kinds share this mechanism. A kind chooses how it expires, and overrides only what it does: `Apply` when it
/// comes into force, `TakeBack` when that ends, `Tick` in the frames between. These two always come in pairs, and a
/// kind remembers what it applied, so that any order of stacking, dispelling and dying leaves no trace. Its time is
/// battle time: it stands still in a pause, and follows slow motion.
class Buff : public Object {
public:
    bool IsReachStackLimit() const { return CurStack >= StackLimit; }
    virtual bool IsExpired() const;
    /// Moves it on by that much battle time.
    void Update(float seconds) {
        if (IsActived) Tick(seconds);
    }
    /// Shows its effects, and puts it in force unless it is.
    virtual void Active(int iConValue = 0);
    /// Ends its effects and its force.
    void UnDo();
    virtual void ResetBuff() { LifeTime = 0; }
    void StackUP();

    void Display(const List<SkillSFXTable>& looks);
    /// While its owner is out of the fight.
    void PauseLoopSEs();
    void PlayLoopSEs();

    /// Who carries it; that changes when a hero changes form.
    Ref<CharController> Owner;
    /// What it was made from. The effect's own owner is the caster.
    const Ref<::FightEffect> FightEffect;
    const BuffFlag Flag;
    const int EffectID, SkillType, EffectType, Attr1, Attr2, Value, StackLimit;
    const std::string &StringAttr1, &StringAttr2;
    const float LifeTimeLimit;
    float LifeTime = 0;
    int CurStack = 1;
    bool IsActived = false;

protected:
    enum class Expiry {
        never,
        timed, ///< after `LifeTimeLimit`, unless that is 0
        strict ///< after `LifeTimeLimit`, even when that is 0
    };

    Buff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner, Expiry expiry,
         BuffFlag flag = BuffFlag::NONE);

    virtual void Apply() {}
    virtual void TakeBack() {}
    virtual void Tick(float seconds) { LifeTime += seconds; }
    /// Starts the time of a new stack.
    virtual void RestartForStack() { ResetBuff(); }

    CharacterAttribute& OwnerAttr() const;
    /// `value` percent of the owner's attribute with that number; see `FightingFomula::Compute101TypeValue`.
    int ValueOf(int attribute, int value) const;
    /// The amount for all its stacks.
    int Stacked(int amount) const;
    void GiveHP(int amount) const;
    void GiveMP(int amount) const;
    void GiveUC(int amount) const;

private:
    bool IsShowing(const Ref<GameSFX>& effect) const;

    const Expiry expiry;
    List<Ref<GameSFX>> SFXs;
    List<Ref<AudioObject>> SEs;
};

} // namespace Game
