#include "game/battle/combat/buffs/BuffLists.h"

#include "game/battle/combat/buffs/BonusBuffs.h"
#include "game/battle/combat/buffs/DeBuff.h"
#include "game/battle/combat/buffs/GuardBuffs.h"
#include "game/battle/combat/buffs/HealingBuffs.h"
#include "game/battle/combat/buffs/MarkerBuffs.h"
#include "game/battle/combat/skills/FightEffect.h"

namespace {

/// How an effect becomes a buff.
struct BuffRecipe {
    /// One that waits is activated later by whatever triggers it, or works without.
    enum Start { active, waiting };

    BuffKind kind;
    Ref<Game::Buff> (*construct)(const Ref<FightEffect>& effect, const Ref<CharController>& owner);
    Start start;
};

template<class T> BuffRecipe RecipeOf(BuffKind kind, BuffRecipe::Start start = BuffRecipe::active) {
    const auto construct = [](const Ref<FightEffect>& effect, const Ref<CharController>& owner) -> Ref<Game::Buff> {
        return make<T>(effect, owner);
    };
    return {kind, construct, start};
}

std::optional<BuffRecipe> PassiveRecipe(int effectType) {
    using namespace Game;
    switch (effectType) {
    case PassiveTypes::Attribute:
    case PassiveTypes::AttributeWithIcon: return RecipeOf<AttrBuff>(BuffKind::Attr);
    case PassiveTypes::HealHP:
    case PassiveTypes::HealMP: return RecipeOf<HealBuff>(BuffKind::KillHeal, BuffRecipe::waiting);
    case PassiveTypes::Resistance: return RecipeOf<Resistance>(BuffKind::Resist, BuffRecipe::waiting);
    case PassiveTypes::Guts: return RecipeOf<GutsBuff>(BuffKind::Guts, BuffRecipe::waiting);
    case PassiveTypes::AdditionDamage: return RecipeOf<AdditionDamageBuff>(BuffKind::AddiDamage, BuffRecipe::waiting);
    case PassiveTypes::Revival: return RecipeOf<RevivalBuff>(BuffKind::Revival, BuffRecipe::waiting);
    case PassiveTypes::Speed: return RecipeOf<AttackSpeedUpBuff>(BuffKind::AtkSpeedUp);
    default: return std::nullopt;
    }
}

std::optional<BuffRecipe> StatusRecipe(int effectType) {
    using namespace Game;
    switch (effectType) {
    case StatusTypes::Speed: return RecipeOf<AttackSpeedUpBuff>(BuffKind::AtkSpeedUp);
    case StatusTypes::AdditionDamage: return RecipeOf<AdditionDamageBuff>(BuffKind::AddiDamage);
    case StatusTypes::Ailment:
    case StatusTypes::OtherAilment: return RecipeOf<DeBuff>(BuffKind::DeBuff);
    case StatusTypes::Attack: return RecipeOf<ChangeAttackBuff>(BuffKind::Change);
    default: return std::nullopt;
    }
}

std::optional<BuffRecipe> RecipeFor(const FightEffect& effect) {
    using namespace Game;
    const int type = effect.EffectType();
    const auto onlyIf = [](bool fits, BuffRecipe recipe) { return fits ? std::optional(recipe) : std::nullopt; };
    switch (effect.SkillType()) {
    case SkillTypes::Passive: return PassiveRecipe(type);
    case SkillTypes::DefenceUp:
        return onlyIf(type == DefenceTypes::Armour || type == DefenceTypes::MagicResistance,
                      RecipeOf<DefUpBuff>(BuffKind::DefUp));
    case SkillTypes::Status: return StatusRecipe(type);
    case SkillTypes::Heal: return onlyIf(HealTypes::IsOverTime(type), RecipeOf<HOTBuff>(BuffKind::HOT));
    case SkillTypes::Shield: return RecipeOf<ShieldBuff>(BuffKind::Shield);
    case SkillTypes::Exchange: return RecipeOf<ExchangeBuff>(BuffKind::Exchange);
    case SkillTypes::ShowBone: return RecipeOf<BoneActiveBuff>(BuffKind::BoneActive);
    case SkillTypes::DamageReduce: return RecipeOf<DamageReduceBuff>(BuffKind::DamageReduce);
    default:
        return onlyIf(effect.IsSpecial() && (type == SpecialTypes::Passive || type == SpecialTypes::OnUse),
                      RecipeOf<SpecialBuff>(BuffKind::Special));
    }
}

bool TakesHold(const FightEffect& effect, BuffKind kind, const BuffLists& buffs) {
    const auto passesChance = [&effect] { return effect.Attr2() <= 0 || effect.RollRate(); };
    if (kind == BuffKind::DeBuff)
        return !buffs.BuffHave(BuffKind::Resist, static_cast<Game::BuffFlag>(effect.Attr1())) && passesChance();
    return kind != BuffKind::Change || (passesChance() && effect.Attr1() == 0);
}

int PlaceOfBuff(const BuffList& list, int effectID) {
    for (int i = 0; i < list.size(); ++i)
        if (list[i]->EffectID == effectID) return i;
    return -1;
}

void UpdateBuffList(BuffList& list, float seconds) {
    for (int i = 0; i < list.size();) {
        const Ref<Game::Buff> buff = list[i];
        buff->Update(seconds);
        // The update may have killed the owner, and so emptied the list.
        const int place = list.hasIndex(i) && list[i] == buff ? i : list.indexOf(buff);
        if (place < 0) continue;
        i = place;
        if (buff->IsExpired()) list.removeAt(place)->UnDo();
        else ++i;
    }
}

} // namespace

Ref<Game::Buff> BuffLists::Add(const Ref<FightEffect>& effect, const Ref<CharController>& owner) {
    const std::optional<BuffRecipe> recipe = effect ? RecipeFor(*effect) : std::nullopt;
    if (!recipe || !TakesHold(*effect, recipe->kind, *this)) return nullptr;

    BuffList& list = (*this)[recipe->kind];
    if (const int place = PlaceOfBuff(list, effect->EffectID()); place >= 0) {
        const Ref<Game::Buff> present = list[place];
        if (present->IsReachStackLimit()) present->ResetBuff();
        else present->StackUP();
        return present;
    }
    const Ref<Game::Buff> added = list.add(recipe->construct(effect, owner));
    if (recipe->start == BuffRecipe::active) added->Active();
    return added;
}

void BuffLists::Remove(int effectID) {
    for (BuffList& list : Ordinary()) {
        const int place = PlaceOfBuff(list, effectID);
        if (place < 0) continue;
        if (list[place]->CurStack > 1) --list[place]->CurStack;
        else list.removeAt(place)->UnDo();
        return;
    }
}

Ref<Game::Buff> BuffLists::Find(int effectID, int leastStacks) const {
    for (int kind = 0; kind < OrdinaryKinds; ++kind)
        for (const Ref<Game::Buff>& buff : lists[kind])
            if (buff->EffectID == effectID && buff->CurStack >= leastStacks) return buff;
    return nullptr;
}

bool BuffLists::BuffActived(BuffKind kind) const {
    return (*this)[kind].findIf([](const Ref<Game::Buff>& buff) { return buff->IsActived; });
}

bool BuffLists::BuffActived(BuffKind kind, Game::BuffFlag flag) const {
    return (*this)[kind].findIf([flag](const Ref<Game::Buff>& buff) { return buff->Flag == flag && buff->IsActived; });
}

bool BuffLists::BuffHave(BuffKind kind, Game::BuffFlag flag) const {
    return (*this)[kind].findIf([flag](const Ref<Game::Buff>& buff) { return buff->Flag == flag; });
}

void BuffLists::Update(float seconds) {
    for (BuffList& list : Ordinary()) UpdateBuffList(list, seconds);
}

bool BuffLists::UpdateExchanges(float seconds, bool mayEnd) {
    BuffList& list = (*this)[BuffKind::Exchange];
    const int before = list.size();
    for (int i = before - 1; i >= 0; --i) {
        list[i]->Update(seconds);
        if (mayEnd && list[i]->IsExpired()) list.removeAt(i)->UnDo();
    }
    return list.size() < before;
}

void BuffLists::UnDoAll() {
    for (BuffList& list : Ordinary())
        while (!list.empty()) list.removeAt(0)->UnDo();
}

bool BuffLists::UnDoExchanges() {
    BuffList& list = (*this)[BuffKind::Exchange];
    const bool hadAny = !list.empty();
    while (!list.empty()) list.removeLast()->UnDo();
    return hadAny;
}

void BuffLists::TransferTo(BuffLists& other, const Ref<CharController>& newOwner) {
    for (int kind = OrdinaryKinds - 1; kind >= 0; --kind) {
        if (static_cast<BuffKind>(kind) == BuffKind::Special) continue;
        for (int i = lists[kind].size() - 1; i >= 0; --i) {
            if (!lists[kind].hasIndex(i) || lists[kind][i]->SkillType == SkillTypes::Passive) continue;
            const Ref<Game::Buff> buff = lists[kind].removeAt(i);
            buff->UnDo();
            buff->Owner = newOwner;
            other.lists[kind].add(buff);
            buff->Active();
        }
    }
    // Each form has a revival of its own, but the hero rises only once.
    for (const Ref<Game::Buff>& revival : (*this)[BuffKind::Revival])
        if (static_cast<Game::RevivalBuff&>(*revival).HasBeenActived)
            static_cast<Game::RevivalBuff&>(*other.Add(revival->FightEffect, newOwner)).HasBeenActived = true;
}

void BuffLists::PauseLoopSEs() {
    for (const BuffList& list : Ordinary())
        for (const Ref<Game::Buff>& buff : list) buff->PauseLoopSEs();
}

void BuffLists::PlayLoopSEs() {
    for (const BuffList& list : Ordinary())
        for (const Ref<Game::Buff>& buff : list) buff->PlayLoopSEs();
}
