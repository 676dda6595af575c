#pragma once
#include "game/data/TeamTypes.h"
#include "game/foundation/time/DateTime.h"
#include "game/rules/HoldingDeed.h"
#include "game/rules/QuestTypes.h"

class CJsonValue;
class Hero;

/// What a mine of the world and a place of the national wars have in common: a player holds it with a team, and
/// another takes it by beating that team.
namespace Holding {

/// What is shown of a defender who is another player's.
struct HeroData {
    int m_iLevel = 0, m_iRank = 0, m_iStar = 0, m_iPower = 0, m_iSkin = 0, m_iWing = 0;
};

/// The hero in each slot of a saved team, a `Game::UseTeamIndex`; 0 for an empty slot.
List<int> TeamList(int team);
/// The player's heroes of those ids; an id without one is passed over.
List<Ref<Hero>> OwnHeroes(const List<int>& heroIDs);

/// A member that is a text with a list in it. Anything else reads as an empty list.
ValueList ListInText(const CJsonValue& record, std::string_view key);
/// The team of a record. What it tells of each hero is added to `heroData`.
List<Ref<Hero>> ReadDefenders(const CJsonValue& record, std::int64_t ownerID, Dictionary<int, HeroData>& heroData);
std::string ReadGuildName(const CJsonValue& record, std::int64_t ownerID);

/// Hands the heroes of an accepted challenge to the battle that follows. The player is told when the reply has none.
Result<> ReadOpponents(const CJsonValue& reply, const std::string& ownerName, int ownerLevel, int ownerIconHero);

void CountForQuests(QuestType mode, const List<HoldingDeed>& deeds);

/// A fight that the player has started, or that the player's team has had to defend in.
class Log : public Record {
public:
    explicit Log(const CJsonValue& entry);

    bool Win = false;
    std::string OpponentName;
    int OpponentIcon = 0, OpponentLevel = 0; ///< the icon is a hero's id
    DateTime ResultTime;                     ///< by the server's calendar
};

} // namespace Holding
