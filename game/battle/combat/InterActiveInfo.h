#pragma once
#include "game/battle/characters/animation/AnimationID.h"
#include "game/battle/combat/CombatTypes.h"

class IController;

enum class InterActType { NONE, HIT, OPEN_CHEST, HEAL };

/// The one record by which anything acts on an actor: a hit, a heal, the opening of a chest. `FightingFomula` builds
/// most of them, and the target takes one in `IController::InterAct`. A new one is blank and asks for nothing.
///
/// A hit's damage has been worked out against the target's armour by then. The target may still evade the whole blow,
/// or absorb some of it by its shields. That is its own affair: what the attacker gains by a blow, such as stolen
/// health, goes by the record and not by what got through.
struct InterActiveInfo {
    /// The members of its travelling form.
    struct InterActiveInfoKeys {
        static constexpr const char *Type = "T", *AnimationID = "AniID", *Damage = "iD", *DamageType = "eDT";
        static constexpr const char *HealHP = "iHH", *HealSP = "iHS", *HealUC = "iHU";
        static constexpr const char *Distance = "fD", *HitbackSpeed = "fHS", *Forward = "vF";
        static constexpr const char *HitSFXName = "fHSN", *HitSound = "fHSd";
        static constexpr const char *Critical = "bC", *ShowDamageBoard = "bSDB", *ShowResistDamageStr = "bSRD";
    };

    static InterActiveInfo Default() { return {}; }

    /// The form in which it travels to another device. Zeros are left out; so are the actor, the catch, the cut-in, the
    /// attack type and the resist points.
    ValueMap ToData() const;
    /// What is missing reads as zero, so that a record without a motion asks for `WAIT`. Nothing for a senseless form.
    static std::optional<InterActiveInfo> GetData(const ValueMap& data);

    InterActType m_Type = InterActType::NONE;
    /// The attacker, healer or opener; may be absent.
    Ref<IController> m_Activer;
    /// The reaction asked for: `HIT_BACK`, `HIT_AIR_UP`, `HIT_MOVE` for a catch, or `NONE`.
    AnimationID m_AnimationID = AnimationID::VOID;
    /// Before the target's shields.
    int m_iDamage = 0;
    /// Health, mana and ultra gauge.
    int m_iHealHP = 0, m_iHealSP = 0, m_iHealUC = 0;
    /// How far and how fast the target is knocked back.
    float m_fDistance = 0, m_fHitbackSpeed = 60;
    /// On the ground, from the attacker toward the target; of any length.
    Vec3 m_vForward;
    /// How long a caught target is held, and what it plays meanwhile.
    float m_fCaugthTime = 0;
    std::string m_sHitSFXName, m_sHitSound;
    AnimationID m_CaughtAnimationID = AnimationID::WAIT;
    /// The seconds and the kind of the camera cut-in that the hit starts; kind 0 is none.
    float m_fCutinTime = 0;
    int m_iCutin = 0;
    /// The flying part of the projectile that brought it.
    Ref<SceneObject> m_FlyItemTransform;
    /// With 0 a released target returns to where it was caught.
    int m_iCaughtEndPos = 0;
    EDamageType m_eDamageType = EDamageType::Normal;
    bool m_bCritical = false;
    /// Whether a number is shown, and whether it is marked as resisted.
    bool m_bShowDamageBoard = false, m_bShowResistDamageStr = false;
    EAttackType m_eAttackType = EAttackType::None;
    /// What it takes off a boss's resist gauge, beyond what every hit takes.
    int m_iResist = 0;
};
