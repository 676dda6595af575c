#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/worth/HeroBuild.h"
#include "game/worth/PowerKeys.h"

namespace {

int SkillLevelPower(int levels) {
    return PowerRates::OfSkill(levels, TheTables().PerHeroSkillPower, TheTables().AddHeroSkillPower);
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
    const PowerParts parts = PowerParts::Of(TheTables(), Build());
    m_iATKPower = parts.attack;
    m_iDEFPower = parts.defence;
    m_iHEALPower = parts.healing;
    m_iExtraPower = parts.rank;
    if (The<PlayerHeroes>().checkherolist) m_iSkinPower = parts.skins;
    m_iItemPower = parts.pieces;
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

int Hero::FetterPower() {
    if (isPlayers) m_iFetterPower = ThePlayer().fetterManager->getFetterPower(m_iHeroID);
    return m_iFetterPower;
}

float Hero::GetPowerByKey(std::string_view key) const {
    return PowerRates::Of(TheTables())
        .OfHero(PowerRates::KindOf(key), NoPartPoints(), m_HeroEquipmentAttribute + m_HeroSkinWingAttribute);
}

int Hero::GetExtraPower() const { return PowerParts::OfRank(TheTables(), m_iHeroID, m_iRank); }
int Hero::GetSkinPower() const { return PowerParts::OfSkins(TheTables(), m_iHeroID, m_iSkinState); }

AttributeMap Hero::GetFixedAttrForPower(const AttributeMap& dict) {
    const AttributePoints derived = WithDerived(AttributePoints(dict));
    AttributeMap rated;
    for (const auto& [attribute, label] : powerKeys) rated[attribute] = derived[attribute];
    return rated;
}

float Hero::GetPowerByDict(const AttributeMap& dict) {
    return PowerRates::Of(TheTables()).OfBonus(AttributePoints(dict));
}
