#pragma once
#include "game/worth/Attributes.h"

// The table rows that follow a hero's rank and star. What a table lacks reads as 0.

/// The base attributes at a rank, in whole points.
struct HeroAttribute {
    HeroAttribute() = default;
    HeroAttribute(int id, int rank);

    AttributePoints ToPoints() const;

    int m_iID = 0;
    int m_iRank = 0;
    int m_iStr = 0;
    int m_iAgi = 0;
    int m_iInt = 0;
    int m_iVit = 0;
    int m_iAD = 0;
    int m_iADBreak = 0;
    int m_iADCriticalDamage = 0;
    int m_iADLifeSteal = 0;
    int m_iAP = 0;
    int m_iAPBreak = 0;
    int m_iAPCriticalDamage = 0;
    int m_iAPLifeSteal = 0;
    int m_iCritical = 0;
    int m_iCR = 0;
    int m_iAttackSpeed = 0;
    int m_iADDef = 0;
    int m_iAPDef = 0;
    int m_iToughness = 0;
    int m_iHP = 0;
    int m_iMP = 0;
    int m_iHPRecovery = 0;
    int m_iMPRecovery = 0;
    int m_iCDReduce = 0;
    int m_iHPKillRecovery = 0;
    int m_iMPKillRecovery = 0;
    int m_iHealUp = 0;
    int m_iCostDown = 0;
    int m_MoveSpeed = 0;
    float m_fAttackRange = 1;
};

/// The points that each level adds to the main attributes at a star.
struct HeroStarGrow {
    HeroStarGrow() = default;
    HeroStarGrow(int id, int star);

    float m_fStrUp = 0;
    float m_fAgiUp = 0;
    float m_fIntUp = 0;
    float m_fVitUp = 0;
};

/// What a hero must wear and pay to leave a rank.
struct HeroEquipment {
    static constexpr int EQUIPMENT_COUNT = 6;

    HeroEquipment() = default;
    HeroEquipment(int id, int rank);

    int m_iID = 0;
    int m_iRank = 0;
    List<int> m_iItemID = List<int>(EQUIPMENT_COUNT);
    List<int> m_iItemCost = List<int>(EQUIPMENT_COUNT);
    unsigned m_iCost = 0; ///< coins
};

/// What each part slot of a hero accepts.
struct HeroParts {
    HeroParts() = default;
    explicit HeroParts(int id);

    /// Reads the columns `label` 1, 2, … up to the first that the table lacks.
    void SetParts(int part, std::string_view label);

    int m_iID = 0;
    Dictionary<int, List<int>> m_dictParts; ///< by slot
};
