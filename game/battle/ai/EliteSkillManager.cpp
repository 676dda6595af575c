#include "game/battle/ai/EliteSkillManager.h"

#include "game/data/CommonData.h"
#include "game/data/rows/SkillRows.h"

void EliteSkillManager::Init(CommonData& tables, const std::string& groupID, EType newType) {
    if (newType != EType::Same && newType != EType::Different) return;
    type = newType;
    eliteSkillGroup.clear();
    for (const RandomEliteSkillTable& row : tables.GetEliteSkillGroup(groupID))
        eliteSkillGroup.add({row.Chances, row.skillIDs});
    if (type != EType::Same) return;
    const int drawn = GetRandomSkillIndex();
    sharedSkills = drawn < 0 ? Skills() : eliteSkillGroup[drawn].skills;
}

EliteSkillManager::Skills EliteSkillManager::GetSkills() {
    if (type == EType::Same) return sharedSkills;
    const int drawn = GetRandomSkillIndex();
    if (drawn < 0) return {};
    return eliteSkillGroup.size() > 1 ? eliteSkillGroup.removeAt(drawn).skills : eliteSkillGroup[drawn].skills;
}

int EliteSkillManager::GetRandomSkillIndex() const {
    int sumChances = 0;
    for (const SkillSet& set : eliteSkillGroup) sumChances += set.chances;
    int lot = Random::shared().range(0, std::max(sumChances, 0));
    for (int i = 0; i < eliteSkillGroup.size(); ++i) {
        if (lot < eliteSkillGroup[i].chances) return i;
        lot -= eliteSkillGroup[i].chances;
    }
    return -1;
}
