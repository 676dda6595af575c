#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/worth/Gear.h"

namespace {

constexpr int suitSkillPlaces = 12;

/// Puts each talent's cell of `column` at the place of the skill that the talent replaces.
template<class T> List<T> ReplacedByTalents(List<T> bySkill, const List<int>& talents, std::string_view column) {
    for (const int talent : talents) {
        if (talent == 0) continue;
        const TableRow row = TheTables().mTalentTable.Row(talent);
        const int skill = row.Get("TargetSkill", 0) - 1;
        if (bySkill.hasIndex(skill)) bySkill[skill] = row.Get(column, T());
        else logErrorOnce("The talent ", talent, " replaces no skill.");
    }
    return bySkill;
}

/// The pieces of each suit, in the order in which the suits first appear.
Dictionary<int, int> CountSuitPieces(const List<Ref<Item>>& items) {
    Dictionary<int, int> pieces;
    for (const Ref<Item>& item : items) ++pieces[item->SuitGroupID];
    return pieces;
}

} // namespace

int Hero::MaxSkillLevel() const {
    const List<int>& caps = TheTables().HeroSkillLevel;
    if (caps.hasIndex(m_iRank - 1)) return caps[m_iRank - 1];
    logError("Version Setting MaxHeroSkillLevel Error");
    return m_iLevel;
}

bool Hero::IsSkillFull() const {
    return std::ranges::all_of(m_iSkillLevel, [cap = MaxSkillLevel()](int level) { return level >= cap; });
}

List<int> Hero::GetValidTalentIDs() const {
    const TableRow row = TheTables().mHeroTable.Row(SkinID());
    List<int> talents;
    for (int slot = 0; slot < m_iTalent.size(); ++slot) {
        const int choice = m_iTalent[slot];
        if (choice == 1 || choice == 2)
            talents.add(row.Get(concat("TalentSkill", slot + 1, choice == 1 ? "_A" : "_B"), 0));
    }
    return talents;
}

List<int> Hero::GetSkillIDs() const {
    return ReplacedByTalents(m_HeroData.m_iSkillID, GetValidTalentIDs(), "ReplaceSkillID");
}

List<std::string> Hero::GetBSCTakeNames() const {
    return ReplacedByTalents(List<std::string>(HeroData::SKILL_COUNT), GetValidTalentIDs(), "ReplaceBSCTakeName");
}

List<std::string> Hero::GetBSCTakeNameShorts() const {
    return ReplacedByTalents(List<std::string>(HeroData::SKILL_COUNT), GetValidTalentIDs(), "ReplaceBSCTakeNameShort");
}

List<int> Hero::GetEnchantingSkillIDs() const {
    List<int> skills;
    for (const Ref<Item>& item : WornItems())
        if (item->enchantingSkill != 0) skills.add(item->enchantingSkill);
    return skills;
}

List<int> Hero::GetSuitIDs() const {
    const List<Ref<Item>> items = WornItems();
    const Dictionary<int, int> pieces = CountSuitPieces(items);
    for (const Ref<Item>& item : items) item->SuitMemberCount = pieces.at(item->SuitGroupID);

    List<int> skills = Suits::ReachedCells(TheTables(), WornTableIDs(), "SuitEffect");
    for (const auto& [suit, power] : GetGoldSuitDic())
        skills.add(TheTables().mSuitGroupTable.GetValue(suit, "SuitEffectGold", 0));
    skills.resize(std::max(skills.size(), suitSkillPlaces));
    return skills;
}

Dictionary<int, int> Hero::GetGoldSuitDic() const { return Suits::GoldSuits(TheTables(), WornTableIDs()); }
