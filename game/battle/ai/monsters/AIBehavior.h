#pragma once
#include "game/foundation/Engine.h"

// What the tables "ai" and "ai_behavior" say about a monster; docs/ai.md explains their columns. Nothing here knows the
// monster itself. Each time that it has rested, `NPCAI` describes the situation, asks its behaviours in the order of
// their urgency, and carries out the first that agrees.
//
// There are two kinds, and a behaviour is of one or the other. Most conditions are asked about the present
// (`AISituation`). The recurring ones, "EVERYHP" and "EVERYTIME", are asked about what has built up (`AIRecurrence`),
// and use that up as they pass: to ask one without acting on the answer would cost the monster its turn.

/// What a monster's choice of a behaviour depends on.
struct AISituation {
    int hpPercent = 100;
    /// To its target, on the ground. Without it, conditions on the distance fail.
    std::optional<float> distance;
    bool isFirstChoice = false;
    /// The seconds that it has been fighting.
    float seconds = 0;
};

/// What has built up since a recurring behaviour last passed. A condition that passes sets its own count back.
struct AIRecurrence {
    int damage = 0;
    float seconds = 0;
    /// Set by the commands that don't end in "FOLLOW".
    bool isImmediate = false;
};

/// A command word and its number, P.
class AICondition {
public:
    enum class Command {
        Unknown,        ///< always passes
        Random,         ///< in P percent of all cases
        HP,             ///< at P percent of its health, or less
        First,          ///< in its first choice
        Distance,       ///< at least P thousandths of a unit from the target
        WithinDistance, ///< nearer than that
        TimeBefore,     ///< in its first P seconds
        TimeAfter,      ///< after them
        EveryHP,        ///< whenever it has lost another P percent
        EveryTime,      ///< every P seconds
        EveryHPFollow,
        EveryTimeFollow
    };

    /// The word may be in any case.
    void SetCondition(std::string_view word, int parameter);
    bool IsEveryTime() const { return m_iCMD >= Command::EveryHP; }
    /// Each of these two fails for a command of the other kind.
    bool CheckCondition(const AISituation& now) const;
    bool CheckEveryTimeCondition(AIRecurrence& counts, int maxHP) const;

    Command m_iCMD = Command::Unknown;
    int m_iParams = 0;
};

/// One thing that a monster can do, and when: a row of "ai_behavior".
class AIBehavior {
public:
    /// The values of `m_iSkillID`; those up to `LastSkill` are its skills.
    static constexpr int StepBack = 0, NormalAttack = 1, LastSkill = 4;

    /// A row whose conditions can never hold together is reported.
    explicit AIBehavior(int id);

    /// An empty word, or "0", adds none. An unknown one is reported.
    void AddCondition_(std::string_view word, int parameter);
    bool IsEveryTime() const;
    /// These stop at the first condition that fails.
    bool CheckCondition(const AISituation& now) const;
    bool CheckEveryTimeCondition(AIRecurrence& counts, int maxHP) const;

    int m_iBehaviorID = 0;
    List<AICondition> m_vCondition;
    /// It comes this near, and then acts.
    float m_fAttackRangeParam = 1;
    int m_iSkillID = StepBack;
    /// The seconds that it rests afterwards.
    float m_fCDTime = 0;
    /// How far from its target it then withdraws, and in how many percent of all cases.
    float m_fGoBack = 0;
    int m_iGoBackRate = 0;
    int m_iUIContentID = 0;
};

/// The behaviours of one kind of monster, the most urgent first: a row of "ai".
struct AI {
    explicit AI(int id);

    int m_iAIID;
    /// 0 for an empty cell.
    List<int> m_vBehavior;
};
