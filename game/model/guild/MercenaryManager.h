#pragma once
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

/// The heroes that the guild's members lend each other.
class MercenaryManager : public Record {
public:
    void LoadMercenary(const Completion& done);
    void LoadMercenary(const std::string& connectText, const Completion& done);
    /// Refreshes the badges that lead to the mercenaries.
    static void RefreshBadges();

    Dictionary<int, Ref<Mercenary>> MercenaryList; ///< the player's own, by slot
    bool hasDownload = false;
    /// The badges have been raised; evaluating `HintType::eGuildMercenary` clears it.
    bool hintupdate = false;

private:
    void Read(const CJsonValue& reply);
};
