#pragma once
#include "game/data/DataTypes.h"

/// A hero's or skin's row of the table "HeroData". An id without a row gives zeros and empty texts.
struct HeroData {
    using EMainAttr = ::EMainAttr;
    using ENormalAttackType = ::ENormalAttackType;
    static constexpr int SKILL_COUNT = 4;

    HeroData() = default;
    explicit HeroData(int id);

    /// Takes model, motions, skills, icon and name from another row; the hero's own id gives it its own back.
    void ApplySkin(int skinID);

    int m_iID = 0;
    EMainAttr m_eMainAttr = EMainAttr::None;
    ENormalAttackType m_eNormalAttackType = ENormalAttackType::Normal;
    EAttackType m_eAttackType = EAttackType::None;
    int m_iMaxLevel = 0;
    int m_iExpType = 0;
    int m_iStartStar = 0;
    int m_iSoulItemID = 0;
    List<int> m_iSkillID = List<int>(SKILL_COUNT);
    std::string m_sModelName;
    std::string m_iIconName;
    int m_iPoseID = 0;
    std::string m_iNameID; ///< a text key, as are the next two
    std::string m_iInfoID;
    std::string m_iTipID;
    float m_fBodySize = 0;
    int m_iHitSlowSpeed = 0;
    int m_iHitSlowSpeedDuration = 0;
    int m_iDataMainID = 0; ///< the hero that a skin belongs to; a hero's own row names itself
    int m_iShowUI = 0;
};
