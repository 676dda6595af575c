#pragma once
#include "game/foundation/Engine.h"

class CommonData;

/// Deals out the random skills of a round's elite monsters, from one group of the table "EliteSkill".
class EliteSkillManager : public Object {
public:
    enum class EType {
        Same,      ///< one set for all elites
        Different, ///< a draw for each, without repeats until only one set is left
    };
    using Skills = std::array<int, 4>;

    /// At the start of a round. Any other type keeps what the round before had.
    void Init(CommonData& tables, const std::string& groupID, EType newType);
    /// For one elite; zeros when nothing can be drawn.
    Skills GetSkills();

private:
    struct SkillSet {
        int chances;
        Skills skills;
    };

    /// By weight; -1 when there is none.
    int GetRandomSkillIndex() const;

    EType type = EType::Same;
    /// The sets that are still in play.
    List<SkillSet> eliteSkillGroup;
    Skills sharedSkills{};
};
