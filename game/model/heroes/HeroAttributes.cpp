#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/worth/HeroBuild.h"

namespace {

/// Every attribute, or none for a hero who owns nothing of the kind.
AttributeMap OwnedBonusMap(const List<int>& owned, const AttributePoints& points) {
    AttributeMap bonus;
    if (!owned.empty())
        for (const ItemAttribute attribute : everyAttribute) bonus[attribute] = points[attribute];
    return bonus;
}

} // namespace

HeroBuild Hero::Build() const {
    HeroBuild build{.heroID = m_iHeroID,
                    .rank = m_iRank,
                    .star = m_iStar,
                    .level = m_iLevel,
                    .skillLevels = m_iSkillLevel,
                    .wings = m_iWing,
                    .skins = m_iSkinState};
    for (const Equipment& slot : m_listEquipment) build.rankSlots.add({slot.m_bEquip, slot.m_iLevel});
    for (const Ref<Part>& part : m_listParts)
        if (part->IsEquiped()) build.pieces.add({part->GetItem()->AsGear(), part->m_iLevel});
    return build;
}

void Hero::RefreshCachedAttributes() {
    const HeroBuild build = Build();
    m_HeroSkinWingAttribute = build.OfWings(TheTables()) + build.OfSkins(TheTables());
    m_HeroEquipmentAttribute = build.OfRankSlots(TheTables());
}

AttributePoints Hero::GrownPoints() const { return Build().Grown(TheTables()); }
AttributePoints Hero::FullPoints() const { return Build().Full(TheTables(), OutsideHundredths()); }
AttributePoints Hero::SheetPoints() const { return Build().Sheet(TheTables(), OutsideHundredths()); }

AttributePoints Hero::NoPartPoints() const {
    return PowerParts::Rated(GrownPoints(), m_HeroEquipmentAttribute + m_HeroSkinWingAttribute);
}

float Hero::GetOneTypeHeroAttrbute(ItemAttribute type, bool formationUse) const {
    return Build().Shared(TheTables(), type, OutsideHundredths(), formationUse);
}

float Hero::GetOwnAttribute(ItemAttribute type) const { return Build().Shared(TheTables(), type, {}, false); }

int Hero::GetEquipmentsAttr(ItemAttribute type) const { return Build().OfRankSlots(TheTables())[type]; }
float Hero::GetPartsAttr(ItemAttribute type) const { return Build().OfPieces(TheTables()).InPoints(type); }

AttributeMap Hero::GetPartAttr(int index) const {
    return m_listParts.hasIndex(index) ? m_listParts[index]->GetAttr() : AttributeMap();
}

int Hero::GetItemAddAttrbute(ItemAttribute type) const {
    int hundredths = 0;
    for (const Ref<Item>& item : WornItems()) hundredths += item->GetAttrSums(item->EnchanceLevel())[type];
    return hundredths;
}

AttributeMap Hero::GetSkinAttr() const { return OwnedBonusMap(m_iSkinState, Build().OfSkins(TheTables())); }
AttributeMap Hero::GetWingAttr() const { return OwnedBonusMap(m_iWing, Build().OfWings(TheTables())); }

int Hero::GetSkinOneAttr(std::string_view column) const {
    int sum = 0;
    for (const int skin : m_iSkinState)
        sum += TheTables().mHeroAttributeTable.GetValue(skin, HeroBuild::skinBonusRank, column, 0);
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
