#include "game/model/heroes/Hero.h"

#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/net/CJsonValue.h"

DESCRIBE(Hero, m_iHeroID, m_iLevel, m_iEXP, m_iRank, m_iStar, m_iSkillLevel, m_iTalent, m_listEquipment, m_listParts,
         m_iNowWing, m_iNowskin, m_iWing, m_iSkinState, ("private"), m_Title, m_HeroData, m_HeroAttribute,
         m_HeroStarGrow, m_HeroEquipment, m_HeroParts, m_HeroSkinWingAttribute, m_HeroEquipmentAttribute,
         m_OtherAddPower, m_iATKPower, m_iDEFPower, m_iHEALPower, m_iExtraPower, m_iSkinPower, m_iItemPower,
         m_iTempPower, m_iFetterPower, isPlayers, toldAttributes)
DESCRIBE(Hero::Part, m_iLevel, m_aID, ("private"), m_Item)

namespace {

constexpr std::array<int Hero::*, static_cast<int>(Hero::HeroValue::COUNT)> heroValueFields{
    &Hero::m_iLevel,     &Hero::m_iEXP,       &Hero::m_iRank,       &Hero::m_iStar,       &Hero::m_OtherAddPower,
    &Hero::m_iATKPower,  &Hero::m_iDEFPower,  &Hero::m_iHEALPower,  &Hero::m_iExtraPower, &Hero::m_iSkinPower,
    &Hero::m_iItemPower, &Hero::m_iTempPower, &Hero::m_iFetterPower};

/// Hands each slot the list's entry of the same place, as far as both go.
template<class T, class Slot, class F> void ReadIntoSlots(const Value& list, List<Slot>& slots, F assign) {
    const ValueList& entries = CJsonValue::GetList(list);
    for (int i = 0; i < std::min(entries.size(), slots.size()); ++i) assign(slots[i], CJsonValue::Cast<T>(entries[i]));
}

} // namespace

void Hero::Part::SetID(std::string id) {
    if (id.empty() || id == m_aID) return;
    m_aID = std::move(id);
    m_Item = nullptr;
}

void Hero::Part::DelItems() {
    m_aID.clear();
    m_Item = nullptr;
}

Ref<Item> Hero::Part::GetItem() {
    if (!m_Item && IsEquiped()) m_Item = make<Item>(m_aID);
    return m_Item;
}

AttributeMap Hero::Part::GetAttr() { return IsEquiped() ? GetItem()->GetAttr(m_iLevel) : AttributeMap(); }

Hero::Hero(const ValueMap& dict) {
    for (const auto& [key, value] : dict) ReadMember(key, value);
    Init_();
}

Hero::Hero(int id, int rank, int level, int star) : m_iHeroID(id), m_iLevel(level), m_iRank(rank), m_iStar(star) {
    Init_();
}

Hero::Hero(const Hero& source)
    : Record(source), m_iHeroID(source.m_iHeroID), m_iLevel(source.m_iLevel), m_iEXP(source.m_iEXP),
      m_iRank(source.m_iRank), m_iStar(source.m_iStar), m_iSkillLevel(source.m_iSkillLevel),
      m_iTalent(source.m_iTalent), m_listEquipment(source.m_listEquipment), m_listParts(),
      m_iNowWing(source.m_iNowWing), m_iNowskin(source.m_iNowskin), m_iWing(source.m_iWing),
      m_iSkinState(source.m_iSkinState) {
    for (const Ref<Part>& part : source.m_listParts) m_listParts.add(make<Part>(part->ID(), part->m_iLevel));
    Init_();
    SetOutside(source.Outside());
}

List<Ref<Hero::Part>> Hero::EmptyParts() {
    List<Ref<Part>> parts;
    while (parts.size() < PartType::Count) parts.add(make<Part>());
    return parts;
}

void Hero::ReadMember(std::string_view key, const Value& value) {
    const auto number = [&] { return CJsonValue::Cast<int>(value); };
    const auto assign = [](int& slot, int entry) { slot = entry; };

    if (key == "heroID") m_iHeroID = number();
    else if (key == "level") m_iLevel = number();
    else if (key == "exp") m_iEXP = number();
    else if (key == "rank") m_iRank = number();
    else if (key == "star") m_iStar = number();
    else if (key == "nowwing") m_iNowWing = number();
    else if (key == "nowskin") m_iNowskin = number() != 0 ? number() : m_iHeroID;
    else if (key == "hadwings") m_iWing = CJsonValue::Integers(value);
    else if (key == "skinstate") m_iSkinState = CJsonValue::Integers(value);
    else if (key == "skillLevel") ReadIntoSlots<int>(value, m_iSkillLevel, assign);
    else if (key == "talent") ReadIntoSlots<int>(value, m_iTalent, assign);
    else if (key == "equipment")
        ReadIntoSlots<bool>(value, m_listEquipment, [](Equipment& slot, bool worn) { slot.m_bEquip = worn; });
    else if (key == "equipmentExp")
        ReadIntoSlots<int>(value, m_listEquipment, [](Equipment& slot, int exp) { slot.m_iExp = exp; });
    else if (key == "parts")
        ReadIntoSlots<std::string>(value, m_listParts, [](Ref<Part>& part, std::string id) { part->SetID(id); });
    else if (key == "partsLevel")
        ReadIntoSlots<int>(value, m_listParts, [](Ref<Part>& part, int level) { part->m_iLevel = level; });
}

ValueMap Hero::ToData() const {
    ValueList worn, partIDs, partLevels;
    for (const Equipment& slot : m_listEquipment) worn.add(slot.m_bEquip);
    for (const Ref<Part>& part : m_listParts) {
        partIDs.add(part->ID());
        partLevels.add(part->m_iLevel);
    }
    return {{"heroID", m_iHeroID},   {"level", m_iLevel},     {"exp", m_iEXP},
            {"rank", m_iRank},       {"star", m_iStar},       {"skillLevel", Value::listOf(m_iSkillLevel)},
            {"equipment", worn},     {"parts", partIDs},      {"partsLevel", partLevels},
            {"nowwing", m_iNowWing}, {"nowskin", m_iNowskin}, {"talent", Value::listOf(m_iTalent)}};
}

void Hero::Init_() {
    const TableRow row = TheTables().mHeroTable.Row(m_iHeroID);
    if (!row) return logError("Hero_Init_Error_HeroID_Error : ", m_iHeroID);

    m_Title = row.Get("HeroTitleID", "");
    m_HeroData = HeroData(m_iHeroID);
    if (SkinID() != m_iHeroID) m_HeroData.ApplySkin(m_iNowskin);
    m_iStar = std::max(m_iStar, m_HeroData.m_iStartStar);
    m_HeroAttribute = HeroAttribute(m_iHeroID, m_iRank);
    m_HeroStarGrow = HeroStarGrow(m_iHeroID, m_iStar);
    m_HeroEquipment = HeroEquipment(m_iHeroID, m_iRank);
    m_HeroParts = HeroParts(m_iHeroID);
    RefreshCachedAttributes();
}

int Hero::GetValue(HeroValue value) const { return this->*heroValueFields.at(static_cast<int>(value)); }
void Hero::SetValue(HeroValue value, int number) { this->*heroValueFields.at(static_cast<int>(value)) = number; }

void Hero::ChangeSKin(int skinID) {
    m_iNowskin = skinID;
    m_HeroData.ApplySkin(SkinID());
}

ItemAttribute Hero::MainItemAttr() const {
    const EMainAttr main = m_HeroData.m_eMainAttr;
    return main >= EMainAttr::Str && main <= EMainAttr::Vit ? static_cast<ItemAttribute>(main) : ItemAttribute::Str;
}

int Hero::CompareTo(const Hero& other) const {
    for (const auto field : {&Hero::m_iLevel, &Hero::m_iRank, &Hero::m_iStar, &Hero::m_iHeroID})
        if (this->*field != other.*field) return other.*field - this->*field;
    return 0;
}

int Hero::EquipmentLevel(int slot) const { return m_listEquipment.valueOr(slot).m_iLevel; }

AttributeMap Hero::GetEquipAttr(int slot) const {
    if (!m_listEquipment.hasIndex(slot) || !m_listEquipment[slot].m_bEquip) return {};
    return Item(m_HeroEquipment.m_iItemID[slot]).GetAttr(m_listEquipment[slot].m_iLevel);
}

Ref<Item> Hero::GetEquipment(int index) const {
    const auto item = make<Item>(m_HeroEquipment.m_iItemID[index], 0);
    item->SetEnchance(m_listEquipment[index]);
    return item;
}

Ref<Item> Hero::GetPart(int index) const {
    const auto item = make<Item>(m_listParts[index]->ID(), 0);
    item->SetEnchance(m_listParts[index]->m_iLevel);
    return item;
}

int Hero::m_iPartAllLevel() const {
    int levels = 0;
    for (const Ref<Item>& item : WornItems()) levels += item->iBonus;
    return levels;
}

int Hero::m_iPartAllRank() const {
    int ranks = 0;
    for (const Ref<Item>& item : WornItems()) ranks += item->iRank;
    return ranks;
}

List<int> Hero::WornTableIDs() const {
    List<int> ids;
    for (const Ref<Item>& item : WornItems()) ids.add(item->tableID);
    return ids;
}

List<Ref<Item>> Hero::WornItems() const {
    List<Ref<Item>> items;
    items.reserve(m_listParts.size());
    for (const Ref<Part>& part : m_listParts)
        if (part->IsEquiped()) items.add(part->GetItem());
    return items;
}
