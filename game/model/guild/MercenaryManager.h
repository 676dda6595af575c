#pragma once
#include "game/data/BattleType.h"
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;
class Hero;

/// A hero whom the player has lent to the guild.
class Mercenary : public Record {
public:
    Mercenary(int heroID, int money, int slot, DateTime dispatchTime, Ref<Hero> hero);
    explicit Mercenary(const CJsonValue& entry);

    int m_iHeroID;
    int m_iMoney;
    int m_slot;
    DateTime m_DispatchUTCTime;
    Ref<Hero> m_merhero;
};

/// A hero whom a member of the guild has lent. Copies share the hero.
struct GuildMercenary {
    enum State { free, used };

    GuildMercenary() = default;
    GuildMercenary(std::int64_t accountID, std::string name, Ref<Hero> hero, int state, int power);

    /// 0 without a hero.
    int HeroID() const;
    bool Is(std::int64_t accountID, int heroID) const { return m_iAccountID == accountID && HeroID() == heroID; }
    /// The coins that hiring it costs.
    int Fee() const;

    std::int64_t m_iAccountID = 0;
    std::string m_Name; ///< the lender's
    Ref<Hero> m_Hero;
    int m_State = free;
    int m_Level = 0; ///< the hero's, which a player must have reached to hire it
    int m_power = 0; ///< as the server counts it
    /// When it can be hired for the guild's lanes again, on the server's calendar.
    DateTime m_EndTime;
};

/// The heroes that the guild's members lend each other, and whose heroes the player has hired today.
///
/// To choose one costs nothing yet: the team's window notes the price in `feeDue`. The coins go when the server lets
/// the hero into a battle. From then on all heroes of that lender are used up for the day in that kind of battle; only
/// an expedition keeps its guest for several.
class MercenaryManager : public Record {
public:
    /// The values of `type`.
    enum LoadKind { plainLoad, checksOwners };

    MercenaryManager() { SetReloadTime(); }

    void LoadMercenary(const Completion& done);
    void LoadMercenary(const std::string& connectText, const Completion& done);
    void SetReloadTime();
    /// The last load is more than an hour old.
    bool checkReloadTime() const;
    /// For a player who has lost their guild.
    void ClearMercenary();
    /// Refreshes the badges that lead to the mercenaries.
    static void RefreshBadges();

    // Lending. `GuildFavours`, which asks the server, keeps `MercenaryList` itself.

    void AddMyGuildMercenary(int heroID, int serverPower = 0);
    void RemoveMyGuildMercenary(int heroID);

    // Hiring

    /// The other members' heroes; `used` are all of a member who has been hired for that kind of battle today.
    List<GuildMercenary> GetBattleMercenary(Game::BattleType battleType) const;
    /// 0 for a hero who isn't lent.
    int GetServerPower(std::int64_t account, int heroID) const;
    static int SwitchBattleTypetoMer(Game::BattleType battleType);
    void MarkUsed(Game::BattleType battleType, std::int64_t account);
    void RestUntil(std::int64_t account, int heroID, DateTime end);
    /// Takes `feeDue` off the coins. Call it when the server has let the hired hero in, which is when it charges.
    void PayFee();

    List<GuildMercenary> GuildMercenaryList;              ///< the player's own included
    Dictionary<int, List<std::int64_t>> UseMercenaryList; ///< accounts, by kind
    Dictionary<int, Ref<Mercenary>> MercenaryList;        ///< the player's own, by slot
    /// The price of the hero who was hired with the team that was saved last.
    int feeDue = 0;
    /// Of the next load only. With `checksOwners`, a lender who isn't a known member has the guild loaded anew.
    int type = plainLoad;
    bool hasDownload = false;
    /// The badges have been raised; evaluating `HintType::eGuildMercenary` clears it.
    bool hintupdate = false;

private:
    void Read(const CJsonValue& reply);
    void ReadGuildList(const CJsonValue& list);

    DateTime reloadMercenaryListTime;
    bool m_hasUnknownOwner = false;
};
