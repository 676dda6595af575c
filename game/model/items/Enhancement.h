#pragma once
#include "game/foundation/Completion.h"
#include "game/rules/Enhancing.h"

class CJsonValue;
class Item;

/// One attempt to enhance a piece, as the server reports it.
struct EnchanceCost {
    enum class State {
        Fail,
        Success,
        FullPoint, ///< a success that a full bar made sure
    };

    bool IsSuccess() const { return m_eState != State::Fail; }

    int m_iTicket = 0, m_iCoin = 0, m_iGem = 0;
    int m_iLevel = 0, m_iExp = 0; ///< the piece's, afterwards
    State m_eState = State::Fail;
};

/// What the player has set up at the anvil: a piece, and the aids that each attempt is to use. It tells the prices and
/// sends the request. The server rolls the dice; `EnhanceStep` has the rules.
struct Enhancement {
    enum class Kind { normal, master, fast };
    /// An item of which each attempt uses one up, for a better chance.
    struct Hammer {
        int itemID = 0, bonusPercent = 0;
    };
    struct Price {
        std::int64_t coins = 0;
        int tickets = 0, gems = 0;
    };

    static List<Hammer> Hammers();
    static int TicketsOwned();

    EnhanceStep Step() const;
    int AttemptsOf(Kind kind) const;
    /// The most that it can cost. A master attempt costs no gems while the player has its ticket.
    Price PriceOf(Kind kind) const;
    bool HasMasterTicket() const;
    int ChancePercent() const;

    /// When the server has answered, the balances, the piece and its wearer are up to date, and `onAttempts` hears
    /// what happened before `done` runs.
    void Send(Kind kind, float overlayDelaySeconds, const Callback<void(const List<EnchanceCost>&)>& onAttempts,
              const Completion& done) const;

    /// A copy that stands for one unit of the bag, or for what its `belongHero` wears.
    Ref<Item> piece;
    bool usesTickets = false;
    /// For the tickets that are missing.
    bool usesGems = false;
    Hammer hammer;

private:
    void Pay(const CJsonValue& reply, int masterTicketID, int attempts) const;
    void Raise(const CJsonValue& reply) const;
};

/// After a piece has changed: works its wearer's power out anew, and tells the quests.
void RefreshWearerOf(const Item& piece);
