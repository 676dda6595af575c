#include "game/battle/combat/buffs/Buff.h"

#include "game/audio/AudioObject.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/formulas/FightingFomula.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "game/fx/effects/GameSFX.h"

namespace Game {

namespace {

constexpr float loopFadeSeconds = 1;

}

Buff::Buff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner, Expiry expiry, BuffFlag flag)
    : Owner(owner), FightEffect(effect), Flag(flag), EffectID(effect->EffectID()), SkillType(effect->SkillType()),
      EffectType(effect->EffectType()), Attr1(effect->Attr1()), Attr2(effect->Attr2()), Value(effect->Value()),
      StackLimit(effect->StackLimit()), StringAttr1(effect->StringAttr1()), StringAttr2(effect->StringAttr2()),
      LifeTimeLimit(effect->LifeTimeLimit()), expiry(expiry) {}

bool Buff::IsExpired() const {
    if (expiry == Expiry::never || (expiry == Expiry::timed && LifeTimeLimit == 0)) return false;
    return LifeTime >= LifeTimeLimit;
}

void Buff::Active(int) {
    Display(FightEffect->m_SFXTable[0]);
    if (!std::exchange(IsActived, true)) Apply();
}

void Buff::UnDo() {
    while (!SFXs.empty())
        if (const Ref<GameSFX> effect = SFXs.removeLast(); IsShowing(effect)) effect->StopNotImmediate();
    for (const Ref<AudioObject>& sound : SEs) sound->stop(loopFadeSeconds);
    SEs.clear();
    if (std::exchange(IsActived, false)) TakeBack();
}

void Buff::StackUP() {
    if (IsReachStackLimit()) return;
    UnDo();
    ++CurStack;
    RestartForStack();
    Active();
}

// An effect that has run out goes back to its pool, and may be playing for somebody else by now.
bool Buff::IsShowing(const Ref<GameSFX>& effect) const {
    return effect && effect->CanStopNotImmediate() && Owner && effect->Owner() == Owner->CharAnimation();
}

void Buff::Display(const List<SkillSFXTable>& looks) {
    if (!Owner) return;
    SFXs.removeIf([this](const Ref<GameSFX>& effect) { return !IsShowing(effect); });
    for (const SkillSFXTable& look : looks) {
        if (!look.SFXName.empty())
            SFXs.add(Owner->CharAnimation()->CreateCharacterPoolSFX(look.SFXName, look.eTransformType,
                                                                    AnimationHandler::ESFXType::Buff));
        const SoundKind kind = look.eSEType == ESEType::Loop ? SoundKind::buffLoop : SoundKind::once;
        const Ref<AudioObject> sound = PlayCombatSound(Owner, Owner->object(), look.SEName, kind);
        if (sound && kind == SoundKind::buffLoop) SEs.add(sound);
    }
}

void Buff::PauseLoopSEs() {
    for (const Ref<AudioObject>& sound : SEs) sound->pause(loopFadeSeconds);
}

void Buff::PlayLoopSEs() {
    for (const Ref<AudioObject>& sound : SEs) sound->play(loopFadeSeconds);
}

CharacterAttribute& Buff::OwnerAttr() const { return *Owner->CharAttr(); }

int Buff::ValueOf(int attribute, int value) const {
    return FightingFomula::Compute101TypeValue(attribute, value, OwnerAttr());
}

int Buff::Stacked(int amount) const { return LimitedToInt(std::int64_t{amount} * CurStack); }

void Buff::GiveHP(int amount) const {
    // Poison may have killed the owner earlier in this frame, and healing doesn't raise the dead.
    if (const int health = OwnerAttr().HP(); health > 0) Owner->SetHP(LimitedToInt(std::int64_t{health} + amount));
}

void Buff::GiveMP(int amount) const { OwnerAttr().SetMP(std::int64_t{OwnerAttr().MP()} + amount); }

void Buff::GiveUC(int amount) const { OwnerAttr().SetUC(std::int64_t{OwnerAttr().UC()} + amount); }

} // namespace Game
