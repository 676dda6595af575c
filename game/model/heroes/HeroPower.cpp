#include "game/data/CommonData.h"
#include "game/data/PowerKeys.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/PowerRates.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/PlayerHeroes.h"

namespace {

/// Only full steps count.
int SkillLevelPower(int levels) {
    const CommonData& tables = TheTables();
    return tables.PerHeroSkillPower == 0 ? 0 : tables.AddHeroSkillPower * (levels / tables.PerHeroSkillPower);
}

template<class F> int ComputedOnce(int& part, F compute) {
    if (part == Hero::NOT_COMPUTED) part = compute();
    return part;
}

} // namespace

int Hero::Power() {
    int power = ATKPower() + DEFPower() + HEALPower() + ExtraPower() + SkinPower() + m_iItemPower + FetterPower();
    for (const int level : m_iSkillLevel) power += SkillLevelPower(level);
    return power;
}

int Hero::GetPowerAddTempSkill(int levels) { return Power() + SkillLevelPower(levels); }

void Hero::RefreshPower() {
    RefreshCachedAttributes();
    m_iATKPower = truncateToInt(GetPowerByKey("ATK"));
    m_iDEFPower = truncateToInt(GetPowerByKey("DEF"));
    m_iHEALPower = truncateToInt(GetPowerByKey("HEAL"));
    m_iExtraPower = GetExtraPower();
    if (The<PlayerHeroes>().checkherolist) m_iSkinPower = GetSkinPower();
    m_iItemPower = GetItemPower_();
    FetterPower();
}

int Hero::ATKPower() {
    return ComputedOnce(m_iATKPower, [&] { return truncateToInt(GetPowerByKey("ATK")); });
}
int Hero::DEFPower() {
    return ComputedOnce(m_iDEFPower, [&] { return truncateToInt(GetPowerByKey("DEF")); });
}
int Hero::HEALPower() {
    return ComputedOnce(m_iHEALPower, [&] { return truncateToInt(GetPowerByKey("HEAL")); });
}
int Hero::ExtraPower() {
    return ComputedOnce(m_iExtraPower, [&] { return GetExtraPower(); });
}
int Hero::SkinPower() {
    return ComputedOnce(m_iSkinPower, [&] { return GetSkinPower(); });
}

int Hero::FetterPower() { return m_iFetterPower = ThePlayer().fetterManager->getFetterPower(m_iHeroID); }

float Hero::GetPowerByKey(std::string_view key) const {
    return PowerRates::FromTable().OfHero(PowerRates::KindOf(key), NoPartPoints(),
                                          m_HeroEquipmentAttribute + m_HeroSkinWingAttribute);
}

int Hero::GetExtraPower() const {
    return TheTables().mHeroAttributeTable.GetValue(m_iHeroID, m_iRank, "HeroADDPower", 0);
}

int Hero::GetSkinPower() const {
    CommonData& tables = TheTables();
    int power = 0;
    for (const int skin : m_iSkinState)
        if (skin != m_iHeroID && tables.mHeroTable.GetValue(skin, "HeroDataMainID", 0) == m_iHeroID)
            power += tables.mHeroAttributeTable.GetValue(skin, 1, "HeroADDPower", 0);
    return power;
}

int Hero::GetItemPower_() const {
    int power = 0;
    for (const Ref<Item>& item : WornItems()) power += item->GetPowerValue() + item->enchantingSkillPower;
    for (const int step : ReachedSuitCells("SuitPower")) power += step;
    for (const auto& [suit, goldPower] : GetGoldSuitDic()) power += goldPower;
    return power;
}

AttributeMap Hero::GetFixedAttrForPower(const AttributeMap& dict) {
    const AttributePoints derived = WithDerived(AttributePoints(dict));
    AttributeMap rated;
    for (const auto& [attribute, label] : powerKeys) rated[attribute] = derived[attribute];
    return rated;
}

float Hero::GetPowerByDict(const AttributeMap& dict) { return PowerRates::FromTable().OfBonus(AttributePoints(dict)); }
