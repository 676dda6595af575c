#pragma once
#include "game/data/BattleType.h"
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// A hero whom the player has lent to the guild.
class Mercenary : public Record {
public:
    explicit Mercenary(const CJsonValue& entry);

    int m_iHeroID;
    int m_iMoney;
    int m_slot;
    DateTime m_DispatchUTCTime;
};

/// A hero whom a member of the guild has lent.
// Unfinished: the hero itself and its owner's name; no reply is read into these yet.
struct GuildMercenary {
    std::int64_t account = 0;
    int heroID = 0;
    /// When it can be hired for the lanes again.
    DateTime m_EndTime;
};

/// The heroes that the guild's members lend each other.
class MercenaryManager : public Record {
public:
    void LoadMercenary(const Completion& done);
    void LoadMercenary(const std::string& connectText, const Completion& done);
    /// Refreshes the badges that lead to the mercenaries.
    static void RefreshBadges();

    /// A member's heroes can be hired once a day for each kind of battle.
    static int SwitchBattleTypetoMer(Game::BattleType type);
    void MarkUsed(Game::BattleType type, std::int64_t account);
    void RestUntil(std::int64_t account, int heroID, DateTime end);

    List<GuildMercenary> GuildMercenaryList;
    Dictionary<int, List<std::int64_t>> UseMercenaryList; ///< accounts, by kind
    Dictionary<int, Ref<Mercenary>> MercenaryList;        ///< the player's own, by slot
    bool hasDownload = false;
    /// The badges have been raised; evaluating `HintType::eGuildMercenary` clears it.
    bool hintupdate = false;

private:
    void Read(const CJsonValue& reply);
};
