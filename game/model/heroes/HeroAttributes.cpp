#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/PowerRates.h"
#include "game/model/heroes/TableMemo.h"
#include "game/model/items/Item.h"

namespace {

/// A skin gives its row of this rank, whatever its hero's rank.
constexpr int skinBonusRank = 1;

int GrowthAtLevel(float perLevel, int level) { return roundHalfAway(perLevel * static_cast<float>(level)); }

/// Every attribute, or none for a hero who owns nothing of the kind.
AttributeMap OwnedBonusMap(const List<int>& owned, const AttributePoints& points) {
    AttributeMap bonus;
    if (!owned.empty())
        for (const ItemAttribute attribute : everyAttribute) bonus[attribute] = points[attribute];
    return bonus;
}

} // namespace

void Hero::RefreshCachedAttributes() {
    m_HeroSkinWingAttribute = WingPoints() + SkinPoints();
    m_HeroEquipmentAttribute = EquipmentPoints();
}

AttributePoints Hero::GrownPoints() const {
    AttributePoints points = m_HeroAttribute.ToPoints();
    points[ItemAttribute::Str] += GrowthAtLevel(m_HeroStarGrow.m_fStrUp, m_iLevel);
    points[ItemAttribute::Dex] += GrowthAtLevel(m_HeroStarGrow.m_fAgiUp, m_iLevel);
    points[ItemAttribute::Int] += GrowthAtLevel(m_HeroStarGrow.m_fIntUp, m_iLevel);
    points[ItemAttribute::Vit] += GrowthAtLevel(m_HeroStarGrow.m_fVitUp, m_iLevel);
    return points;
}

AttributePoints Hero::FullPoints(const AttributeHundredths& parts) const {
    AttributePoints points = GrownPoints();
    const AttributePoints owned = EquipmentPoints() + parts.WholePoints() + WingPoints() + SkinPoints();
    for (const ItemAttribute attribute : mainAttributes) {
        const float outside = GetOtherAddAttr(attribute);
        points[attribute] += owned[attribute];
        points[attribute] += attribute == ItemAttribute::Dex ? roundHalfToEven(outside) : truncateToInt(outside);
    }
    return WithDerived(points);
}

AttributePoints Hero::NoPartPoints() const {
    AttributePoints points = GrownPoints();
    for (const ItemAttribute attribute : mainAttributes)
        points[attribute] += m_HeroEquipmentAttribute[attribute] + m_HeroSkinWingAttribute[attribute];
    return points;
}

float Hero::GetOneTypeHeroAttrbute(ItemAttribute type, bool formationUse) const {
    using enum ItemAttribute;
    // Part slots count twice for the main attributes and for critical damage; the balance rests on it.
    const AttributeHundredths parts = PartHundredths();
    int whole = FullPoints(parts)[type];
    switch (type) {
    case Str:
    case Dex:
    case Int:
    case Vit: break;
    case AD:
    case AD_Penetrate:
    case AP:
    case AP_Penetrate:
    case Crit:
    case AR:
    case MR:
    case HP:
    case CR:
    case MP:
    case HP_Restore:
    case MP_Restore: whole += m_HeroEquipmentAttribute[type]; break;
    case AD_Crit_Damage:
    case AP_Crit_Damage:
        whole += m_HeroEquipmentAttribute[type] + m_HeroSkinWingAttribute[type] + GetItemAddAttrbute(type);
        break;
    default: return 0;
    }
    return static_cast<float>(whole) + parts.InPoints(type) + (formationUse ? GetOtherAddAttr(type) : 0);
}

AttributePoints Hero::EquipmentPoints() const {
    AttributeHundredths sums;
    for (int slot = 0; slot < m_listEquipment.size(); ++slot)
        if (m_listEquipment[slot].m_bEquip)
            sums += Item::GetBareAttr(m_HeroEquipment.m_iItemID[slot], m_listEquipment[slot].m_iLevel);
    return sums.WholePoints();
}

AttributeHundredths Hero::PartHundredths() const {
    AttributeHundredths sums;
    for (const Ref<Part>& part : m_listParts)
        if (part->IsEquiped()) sums += part->GetItem()->GetAttrSums(part->m_iLevel);
    return sums;
}

AttributeMap Hero::GetPartAttr(int index) const {
    return m_listParts.hasIndex(index) ? m_listParts[index]->GetAttr() : AttributeMap();
}

int Hero::GetItemAddAttrbute(ItemAttribute type) const {
    int hundredths = 0;
    for (const Ref<Item>& item : WornItems()) hundredths += item->GetAttrSums(item->EnchanceLevel())[type];
    return hundredths;
}

float Hero::GetOtherAddAttr(ItemAttribute type) const {
    return static_cast<float>(m_HeroOtherAddAttribute.valueOr(type)) / 100;
}

AttributePoints Hero::SkinPoints() const {
    static TableMemo<AttributePoints> memo;
    auto& table = TheTables().mHeroAttributeTable;
    AttributePoints sums;
    for (const int skin : m_iSkinState)
        sums += memo.Get(table, {skin},
                         [&] { return heroAttributeColumns.Read<AttributePoints>(table.Row(skin, skinBonusRank)); });
    return sums;
}

AttributePoints Hero::WingPoints() const {
    static TableMemo<AttributePoints> memo;
    auto& table = TheTables().mHeroWingAttribute;
    AttributePoints sums;
    for (const int wing : m_iWing)
        sums += memo.Get(table, {wing}, [&] { return wingAttributeColumns.Read<AttributePoints>(table.Row(wing)); });
    return sums;
}

AttributeMap Hero::GetSkinAttr() const { return OwnedBonusMap(m_iSkinState, SkinPoints()); }
AttributeMap Hero::GetWingAttr() const { return OwnedBonusMap(m_iWing, WingPoints()); }

int Hero::GetSkinOneAttr(std::string_view column) const {
    int sum = 0;
    for (const int skin : m_iSkinState) sum += TheTables().mHeroAttributeTable.GetValue(skin, skinBonusRank, column, 0);
    return sum;
}

int Hero::GetWingOneAttr(std::string_view column) const {
    int sum = 0;
    for (const int wing : m_iWing) sum += TheTables().mHeroWingAttribute.GetValue(wing, column, 0);
    return sum;
}

int Hero::GetSkinWingAttr(std::string_view wingColumn, std::string_view skinColumn) const {
    return GetWingOneAttr(wingColumn) + GetSkinOneAttr(skinColumn.empty() ? wingColumn : skinColumn);
}
