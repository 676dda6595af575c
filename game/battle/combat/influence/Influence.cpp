#include "game/battle/combat/influence/Influence.h"

#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/buffs/BuffLists.h"
#include "game/battle/combat/skills/FightSkill.h"

DESCRIBE(Influence, ("private"), m_Skills, oSkillLevel, flyItemSkillMap, m_pCharController, _Self, m_SkillLevelMap,
         animateSkills, IsNonCheckUpdated, buffs, mBuffs, minionsMaps)

Influence::Influence() : buffs(make<BuffLists>()) {}

// The buffs are dropped without being undone, but their sounds would play on for ever.
void Influence::whenDestroyed() { PauseLoopSEs(); }

Ref<CharController> Influence::CharController() {
    if (!m_pCharController) m_pCharController = object().get<::CharController>();
    return m_pCharController;
}

void Influence::UpdateInfluences() {
    UpdateConditionalPassives();
    if (!IsNonCheckUpdated) {
        for (int i = 0; i < m_Skills.size(); ++i)
            if (const Ref<FightSkill> skill = m_Skills[i]) ApplyPassives(*skill, Reach::targetType);
        DoAllActiveSpecialBuff(DoBuffTime::PassiveNonCheck);
        IsNonCheckUpdated = true;
    }

    const float seconds = BattleFrameSeconds();
    const Ref<BuffLists> held = buffs;
    held->Update(seconds);
    // One who lies, dead or waiting to rise, keeps its form: the other would come in without health, and nobody would
    // notice its death.
    const bool stands = !CharController()->IsDead() && !IsRevivalActived();
    if (held->UpdateExchanges(seconds, stands && !CharController()->IsChangingPC)) ChangeForm();
}

void Influence::Reset() {
    UnDoBuff();
    UnDoSkill();
    IsNonCheckUpdated = false;
}

void Influence::ForgetLastLife() {
    Reset();
    buffs->UnDoExchanges();
    minionsMaps.clear();
    stopRoutines();
}
