#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"
#include "game/rules/GachaRules.h"

class CJsonValue;
class Item;

/// What "gacha/checkdailyhero" tells of the gachas. Its times are on the server's calendar.
struct GachaDailyData {
    GachaDailyData() = default;
    explicit GachaDailyData(const ValueList& reply);

    int _vip_index = 0;
    std::string _vip_content;   ///< describes the VIP gacha; empty when there is none
    bool showsVipDates = false; ///< with that description, on its card
    DateTime _vipstarttime, _vipendtime;
    std::string bannerUrl;
    DateTime _settingend;      ///< from then on all this is out of date
    std::string ensureitemgem; ///< the name of the bonus of a ten-fold gem draw
};

/// One draw of a gacha. The server decides all of it. By the time that it completes, the player has paid and has been
/// credited with everything, so showing the cards changes nothing.
class GachaDraw : public Record {
public:
    /// What a card is to the player.
    enum class State {
        Item,
        Hero,     ///< a new hero's card
        HeroChip, ///< the soul items for a hero who is there already
        Skin,     ///< a new skin
        SkinChip, ///< a skin that is there already; its gems came with the balances
    };
    struct Card {
        Ref<Item> item;
        State state;
    };
    enum class Refusal { none, tooLittleMoney, notFreeYet, vipTooLow, notOpen, vipGachaChanged };

    /// The kind's price in its currency, as the settings have it.
    static int PriceOf(const GachaKind& kind);
    static int TicketOf(const GachaKind& kind);
    /// Whether that kind costs nothing just now.
    static bool IsFree(const GachaKind& kind);
    /// The single gem draws that are left until the guaranteed one, which is the next for 1.
    static int getSureCount();

    explicit GachaDraw(const GachaKind& kind) : kind(kind), isFree(IsFree(kind)), _cost(isFree ? 0 : PriceOf(kind)) {}

    /// `done` also runs for the refusals that `refusal` names.
    void Send(int vipIndex, const Completion& done);

    const GachaKind kind;
    const bool isFree;
    const int _cost;

    Refusal refusal = Refusal::none;
    List<Card> cards;
    int gemTenBonusAmount = 0;

private:
    Result<> Read(const CJsonValue& reply);
    void CheckError(const CJsonValue& head);
    void Pay(const CJsonValue& lastEntry) const;
    void Credit(const CJsonValue& reply) const;
};
