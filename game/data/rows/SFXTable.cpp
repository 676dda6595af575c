#include "game/data/rows/SFXTable.h"

namespace Game {

const std::string& SFXEntry::GetSFXName(int iBodySize) const {
    switch (iBodySize) {
    case 2: return SFXName2;
    case 3: return SFXName3;
    case 4: return SFXName4;
    default: return SFXName1;
    }
}

void SFXEntry::Serialize(const List<std::string>& row) {
    ID = Convert<int>(row[0]);
    SFXName1 = row[1];
    SFXName2 = row[2];
    SFXName3 = row[3];
    SFXName4 = row[4];
}

std::string SFXTable::GetSFXName(int iSFXID, int iBodySize) const {
    const Ref<SFXEntry> entry = m_mapSkill.valueOr(iSFXID);
    return entry ? entry->GetSFXName(iBodySize) : "";
}

Ref<GUtTableEntry> SFXTable::MakeEntry_(int iKey) {
    if (m_mapSkill.contains(iKey)) throw Fault(concat("the id ", iKey, " is taken"));
    return m_mapSkill[iKey] = make<SFXEntry>();
}

} // namespace Game
