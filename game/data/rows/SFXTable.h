#pragma once
#include "game/data/table/GUtTableLoader.h"

namespace Game {

/// The names of one effect for the four body sizes.
class SFXEntry : public GUtTableEntry {
public:
    /// A size other than 2, 3 and 4 counts as 1.
    const std::string& GetSFXName(int iBodySize) const;

    void Serialize(const List<std::string>& row) override;

    int ID = 0;
    std::string SFXName1, SFXName2, SFXName3, SFXName4;
};

/// Effects by id and body size, from rows of an id and four names.
class SFXTable : public GUtTableLoader {
public:
    using GUtTableLoader::GUtTableLoader;

    /// Empty for a missing id.
    std::string GetSFXName(int iSFXID, int iBodySize) const;

private:
    using GUtTableLoader::MakeEntry_;
    Ref<GUtTableEntry> MakeEntry_(int iKey) override;

    Dictionary<int, Ref<SFXEntry>> m_mapSkill;
};

} // namespace Game
