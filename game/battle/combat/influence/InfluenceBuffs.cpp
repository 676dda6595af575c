#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/buffs/BuffLists.h"
#include "game/battle/combat/buffs/DeBuff.h"
#include "game/battle/combat/buffs/GuardBuffs.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "game/battle/flow/ZephMainController.h"

namespace {

bool UseLastChance(const BuffList& chances) {
    const Ref<Game::Buff>* unused = chances.findIf([](const Ref<Game::Buff>& buff) {
        return !static_cast<const Game::LastChanceBuff&>(*buff).HasBeenActived && !buff->IsActived;
    });
    if (unused) (*unused)->Active();
    return unused;
}

} // namespace

Ref<Game::Buff> Influence::AddBuff(const Ref<::CharController>& source, const Ref<FightEffect>& effect) {
    ::CharController& character = *CharController();
    if (source && source->Camp() != character.Camp() && IsInvincibleCharacter(character)) return nullptr;
    return AddBuff_(effect);
}

Ref<Game::Buff> Influence::AddBuff_(const Ref<FightEffect>& effect) { return buffs->Add(effect, CharController()); }

void Influence::RemoveBuff(int effectID) { buffs->Remove(effectID); }

void Influence::UnDoBuff() { buffs->UnDoAll(); }

const BuffLists& Influence::BuffMaps() const { return *buffs; }

const BuffList& Influence::m_DeBuffs() const { return BuffMaps()[BuffKind::DeBuff]; }

Ref<Game::Buff> Influence::GetBuff(int effectID) const { return buffs->Find(effectID); }

bool Influence::CheckBuff(int effectID) const { return buffs->Find(effectID) != nullptr; }

bool Influence::CheckBuff(int effectID, int leastStacks) const { return buffs->Find(effectID, leastStacks) != nullptr; }

bool Influence::IsBuffActived(Game::BuffFlag flag) const { return buffs->BuffActived(BuffKind::Special, flag); }

bool Influence::IsResist(Game::BuffFlag flag) const { return buffs->BuffHave(BuffKind::Resist, flag); }

bool Influence::isDizzy() const { return buffs->BuffHave(BuffKind::DeBuff, Game::BuffFlag::DIZZY); }

bool Influence::IsChangeAtkActived() const { return buffs->BuffActived(BuffKind::Change); }

bool Influence::GetDebuffLimit(DebuffLimitType action) const {
    bool isForbidden = false;
    buffs->ForEach<Game::DeBuff>(BuffKind::DeBuff,
                                 [&](const Game::DeBuff& buff) { isForbidden |= buff.GetLimit(action); });
    return isForbidden;
}

float Influence::GetDebuffSpeed(DebuffSpeedType speed) const {
    float factor = 1;
    buffs->ForEach<Game::DeBuff>(BuffKind::DeBuff, [&](const Game::DeBuff& buff) { factor *= buff.GetSpeed(speed); });
    return factor;
}

int Influence::ProcessShieldBuff(int damage) {
    buffs->ForEach<Game::ShieldBuff>(
        BuffKind::Shield, [&damage](Game::ShieldBuff& shield) { damage = shield.ProcessShieldBuff(damage); });
    return damage;
}

bool Influence::IsGutsActived() const { return buffs->BuffActived(BuffKind::Guts); }

bool Influence::ActiveGutsBuff() { return UseLastChance(BuffMaps()[BuffKind::Guts]); }

bool Influence::IsRevivalActived() const { return buffs->BuffActived(BuffKind::Revival); }

void Influence::ActiveRevivalBuff() {
    if (!IsRevivalActived()) UseLastChance(BuffMaps()[BuffKind::Revival]);
}

void Influence::PauseLoopSEs() { buffs->PauseLoopSEs(); }

void Influence::PlayLoopSEs() { buffs->PlayLoopSEs(); }

Ref<CharController> Influence::ChangeForm() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const Ref<PCController> hero = CharController().as<PCController>();
    return battle && hero ? battle->Exchange(hero) : nullptr;
}

void Influence::Exchange(const Ref<FightEffect>& effect) {
    buffs->UnDoExchanges();
    const Ref<::CharController> form = ChangeForm();
    if (form && effect->Attr2() != 0) form->Influence()->AddBuff_(effect);
}

Ref<CharController> Influence::Revive() { return buffs->UnDoExchanges() ? ChangeForm() : CharController(); }

void Influence::TransferBuff2B(Influence& incoming) { buffs->TransferTo(*incoming.buffs, incoming.CharController()); }
