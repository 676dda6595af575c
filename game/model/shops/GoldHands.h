#pragma once
#include "game/foundation/Completion.h"
#include "game/rules/GoldHandsOffer.h"

class CJsonValue;

/// One exchange of gems for coins, of a single use or of a batch. The server may multiply the coins of any use.
class GoldHands : public Record {
public:
    struct Use {
        int Gem, Coin;
        int Cri; ///< the critical factor, which `Coin` includes; 1 for none
    };
    enum class Refusal { none, dailyLimit, tooFewGems };

    /// No day has more uses, whatever the allowance.
    static constexpr int mostUsesADay = 300;

    /// What the player is offered after that many uses today.
    static GoldHandsOffer OfferAfter(int usesMade);

    /// `done` also runs for the refusals that `refusal` names. Otherwise the balances and the day's count are the
    /// server's by then.
    void Send(int count, const Completion& done);

    Refusal refusal = Refusal::none;
    List<Use> uses;

private:
    Result<> Read(const CJsonValue& reply, int count);
};
