#include "game/model/heroes/HeroData.h"

#include "game/data/CommonData.h"

HeroData::HeroData(int id) : m_iID(id) {
    const TableRow row = TheTables().mHeroTable.Row(id);
    m_eMainAttr = row.Get("HeroDataMainAttr", EMainAttr::None);
    m_eNormalAttackType = row.Get("HeroDataNormalAttack", ENormalAttackType::Normal);
    m_eAttackType = row.Get("HeroDataNormalAttackType", EAttackType::None);
    m_iMaxLevel = row.Get("HeroDataMaxLV", 0);
    m_iExpType = row.Get("HeroDataEXPType", 0);
    m_iStartStar = row.Get("HeroDataStar", 0);
    m_iSoulItemID = row.Get("HeroDataSoulItemID", 0);
    m_iInfoID = row.Get("HeroIntroductionID", "");
    m_iTipID = row.Get("HeroTipID", "");
    m_fBodySize = row.Get("Bodysize", 0.f);
    m_iHitSlowSpeed = row.Get("HitSlowSpeed", 0);
    m_iHitSlowSpeedDuration = row.Get("HitSlowSpeedDuration", 0);
    m_iDataMainID = row.Get("HeroDataMainID", 0);
    m_iShowUI = row.Get("InHeroUI", 0);
    ApplySkin(id);
}

void HeroData::ApplySkin(int skinID) {
    const TableRow row = TheTables().mHeroTable.Row(skinID);
    m_sModelName = row.Get("HeroDataModelName", "");
    m_iPoseID = row.Get("HeroDataPoseID", 0);
    for (int i = 0; i < SKILL_COUNT; ++i) m_iSkillID[i] = row.Get(concat("HeroDataSkillID_", i + 1), 0);
    m_iIconName = row.Get("HeroDataCardIconName", "");
    m_iNameID = row.Get("HeroNameID", "");
}
