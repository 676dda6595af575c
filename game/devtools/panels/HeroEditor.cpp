#include "game/devtools/panels/HeroEditor.h"

#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroGroup.h"

DESCRIBE_ENUM(EQuality, White, Green, Blue, Purple, Gold)
DESCRIBE(EdItemData, id, equipment, ("eQuality", &Self::eQuality, &Self::SetQuality), title, equipType, intensify,
         CreateSID, ("private"), _eQuality)
DESCRIBE(EdHeroData, ("HeroNumber", &Self::HeroNumber, &Self::SetHeroNumber), ("Rank", &Self::Rank, &Self::SetRank),
         ("Level", &Self::Level, &Self::SetLevel), star, m_iSkillLevel, partsIndexs, partItems, equipItems,
         SetEquipType, CreateHero, ("private"), _HeroNumber, _Rank, _Level)
DESCRIBE(HeroEditor, CreateHeros, GetPartItems, ("optional"), playerData)

void EdItemData::SetQuality(EQuality quality) {
    if (std::exchange(_eQuality, quality) != quality) title = 0;
}

std::string EdItemData::CreateSID() const {
    return formatText("{0}{1:00}{2:00}00000000", id, static_cast<int>(_eQuality) + 1, title);
}

EdHeroData::EdHeroData() : partsIndexs(Hero::PartType::Count) {
    for (int slot = 0; slot < Hero::PartType::Count; ++slot) partItems.add(make<EdItemData>());
    for (int slot = 0; slot < HeroEquipment::EQUIPMENT_COUNT; ++slot) equipItems.add(make<EdItemData>());
}

void EdHeroData::SetHeroNumber(int heroID) {
    if (std::exchange(_HeroNumber, heroID) == heroID) return;
    ReFreshHeroPartsIndexs();
    ReFreshParts();
    ReFreshEquip();
}

void EdHeroData::SetRank(int rank) {
    if (std::exchange(_Rank, rank) != rank) ReFreshEquip();
}

void EdHeroData::SetLevel(int level) {
    if (std::exchange(_Level, level) != level) ReFreshParts();
}

void EdHeroData::SetEquipType(int slot, int equipType) {
    partItems[slot]->equipType = equipType;
    partItems[slot]->id = HeroEditor::GetCorrectPartItem(HeroEditor::GetPartItems(equipType), _Level);
}

void EdHeroData::ReFreshHeroPartsIndexs() {
    const HeroParts allowed(_HeroNumber);
    for (int slot = 0; slot < partItems.size(); ++slot) {
        const List<int>& types = partsIndexs[slot] = allowed.m_dictParts.valueOr(slot);
        partItems[slot]->equipType = types.empty() ? 0 : types.front();
    }
}

void EdHeroData::ReFreshParts() {
    for (int slot = 0; slot < partItems.size(); ++slot) SetEquipType(slot, partItems[slot]->equipType);
}

void EdHeroData::ReFreshEquip() {
    const TableRow rank = TheTables().mHeroEquipmentTable.Row(_HeroNumber, _Rank);
    for (int slot = 0; slot < equipItems.size(); ++slot)
        equipItems[slot]->id = rank.Get(concat("HeroEQItemID_", slot + 1), 0);
}

Ref<Hero> EdHeroData::CreateHero() const {
    const Ref<Hero> hero = make<Hero>(_HeroNumber, _Rank, _Level, star);
    for (int slot = 0; slot < partItems.size(); ++slot) {
        const EdItemData& piece = *partItems[slot];
        if (piece.equipment && piece.id != 0)
            hero->m_listParts[slot] = make<Hero::Part>(piece.CreateSID(), piece.intensify);
    }
    for (int slot = 0; slot < equipItems.size(); ++slot)
        hero->m_listEquipment[slot].m_bEquip = equipItems[slot]->equipment;
    hero->m_iSkillLevel = m_iSkillLevel;
    return hero;
}

void HeroEditor::whenCreated() {
    if (!playerData.empty()) return;
    for (int member = 0; member < HeroGroup::GROUP_SIZE; ++member) playerData.add(make<EdHeroData>());
}

List<int> HeroEditor::GetPartItems(int equipType) {
    auto& items = TheTables().mItemTable;
    List<int> ids = items.GetIDList();
    ids.removeIf([&](int id) { return equipType == 0 || items.GetValue(id, "EquipType", 0) != equipType; });
    return ids;
}

int HeroEditor::GetCorrectPartItem(const List<int>& partItems, int level) {
    int fitting = 0;
    for (const int id : partItems) {
        if (TheTables().mItemTable.GetValue(id, "Item_ItemLevel", 0) > level) break;
        fitting = id;
    }
    return fitting;
}

List<Ref<Hero>> HeroEditor::CreateHeros() const {
    List<Ref<Hero>> heroes;
    for (const Ref<EdHeroData>& each : playerData) heroes.add(each->CreateHero());
    return heroes;
}
