#include "game/model/heroes/HeroRows.h"

#include "game/data/CommonData.h"

namespace {

constexpr std::pair<ItemAttribute, int HeroAttribute::*> baseAttributeFields[] = {
    {ItemAttribute::Str, &HeroAttribute::m_iStr},
    {ItemAttribute::Dex, &HeroAttribute::m_iAgi},
    {ItemAttribute::Int, &HeroAttribute::m_iInt},
    {ItemAttribute::Vit, &HeroAttribute::m_iVit},
    {ItemAttribute::AD, &HeroAttribute::m_iAD},
    {ItemAttribute::AD_Penetrate, &HeroAttribute::m_iADBreak},
    {ItemAttribute::AD_Crit_Damage, &HeroAttribute::m_iADCriticalDamage},
    {ItemAttribute::AD_Life_Steal, &HeroAttribute::m_iADLifeSteal},
    {ItemAttribute::AP, &HeroAttribute::m_iAP},
    {ItemAttribute::AP_Penetrate, &HeroAttribute::m_iAPBreak},
    {ItemAttribute::AP_Life_Steal, &HeroAttribute::m_iAPLifeSteal},
    {ItemAttribute::AP_Crit_Damage, &HeroAttribute::m_iAPCriticalDamage},
    {ItemAttribute::Crit, &HeroAttribute::m_iCritical},
    {ItemAttribute::AS, &HeroAttribute::m_iAttackSpeed},
    {ItemAttribute::AR, &HeroAttribute::m_iADDef},
    {ItemAttribute::MR, &HeroAttribute::m_iAPDef},
    {ItemAttribute::RR, &HeroAttribute::m_iToughness},
    {ItemAttribute::HP, &HeroAttribute::m_iHP},
    {ItemAttribute::MP, &HeroAttribute::m_iMP},
    {ItemAttribute::HP_Restore, &HeroAttribute::m_iHPRecovery},
    {ItemAttribute::MP_Restore, &HeroAttribute::m_iMPRecovery},
    {ItemAttribute::CD_Reduce, &HeroAttribute::m_iCDReduce},
    {ItemAttribute::R_HP_Per_Kill, &HeroAttribute::m_iHPKillRecovery},
    {ItemAttribute::R_MP_Per_Kill, &HeroAttribute::m_iMPKillRecovery},
    {ItemAttribute::Buff_Heal, &HeroAttribute::m_iHealUp},
    {ItemAttribute::Cost_Reduce, &HeroAttribute::m_iCostDown},
    {ItemAttribute::CR, &HeroAttribute::m_iCR}};

} // namespace

HeroAttribute::HeroAttribute(int id, int rank) : m_iID(id), m_iRank(rank) {
    const TableRow row = TheTables().mHeroAttributeTable.Row(id, rank);
    const auto points = heroAttributeColumns.Read<AttributePoints>(row);
    for (const auto& [attribute, field] : baseAttributeFields) this->*field = points[attribute];
    m_MoveSpeed = row.Get("Mspeed", 0);
    m_fAttackRange = row.Get("HeroAttackRange", 0.f);
}

AttributePoints HeroAttribute::ToPoints() const {
    AttributePoints points;
    for (const auto& [attribute, field] : baseAttributeFields) points[attribute] = this->*field;
    return points;
}

HeroStarGrow::HeroStarGrow(int id, int star) {
    const TableRow row = TheTables().mHeroStarGrowTable.Row(id, star);
    m_fStrUp = row.Get("HeroDataGrowSTR", 0.f);
    m_fAgiUp = row.Get("HeroDataGrowDEX", 0.f);
    m_fIntUp = row.Get("HeroDataGrowINT", 0.f);
    m_fVitUp = row.Get("HeroDataGrowVIT", 0.f);
}

HeroEquipment::HeroEquipment(int id, int rank) : m_iID(id), m_iRank(rank) {
    const TableRow row = TheTables().mHeroEquipmentTable.Row(id, rank);
    for (int slot = 0; slot < EQUIPMENT_COUNT; ++slot) {
        m_iItemID[slot] = row.Get(concat("HeroEQItemID_", slot + 1), 0);
        m_iItemCost[slot] = row.Get(concat("HeroEQItemCost_", slot + 1), 0);
    }
    m_iCost = row.Get("HeroCoinCost", 0u);
}

HeroParts::HeroParts(int id) : m_iID(id) {
    int part = 0;
    for (const char* label : {"Head", "Body", "Shoes", "RightHand", "LeftHand", "Accessories"}) SetParts(part++, label);
}

void HeroParts::SetParts(int part, std::string_view label) {
    auto& table = TheTables().mHeroPartsTable;
    List<int> accepted;
    for (int n = 1; table.HasLabel(concat(label, n)); ++n)
        if (const int cell = table.GetValue(m_iID, concat(label, n), 0)) accepted.add(cell);
    m_dictParts[part] = std::move(accepted);
}
