#pragma once
#include "game/data/table/GUtTableLoader.h"

namespace Game {

/// One card that a group can drop.
class CardDropInfo : public GUtTableEntry {
public:
    /// What the chances of a group add up to.
    static constexpr int TOTAL_CHANCE = 1000;

    void Serialize(const List<std::string>& sRow) override;

    int m_GroupID = 0;
    int m_CardInfoID = 0;
    int m_Level = 0;
    int m_DropChance = 0;
};

/// The cards of each group, from rows of group, card, level and chance. A row that isn't four integers raises a
/// `Fault`.
class CardDropTable : public GUtTableLoader {
public:
    explicit CardDropTable(std::string fileName);

    const Dictionary<int, List<Ref<CardDropInfo>>>& Data() const { return m_Data; }

private:
    bool ParseRow(const List<std::string>& row);

    Dictionary<int, List<Ref<CardDropInfo>>> m_Data;
};

} // namespace Game
