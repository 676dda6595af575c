#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"
#include "game/rules/ComebackRules.h"

class CJsonValue;
class Item;

/// The rewards of the event for a player who has come back.
class TraceBackRecord : public Record {
public:
    using enum ComebackRules::Kind;
    using enum ComebackRules::State;

    void LoadRecord(const Completion& done);
    /// A reward that is claimed stays so.
    void SetCanReceive(int kind, int rewardID);

    /// A reward for purchases is claimable as soon as enough has been bought.
    int StateOf(int kind, int rewardID) const;
    bool HasClaimable(int kind) const;
    /// The ids of a kind's table: the claimable ones first, and the claimed ones last.
    List<int> QuestsInOrder(int kind) const;
    static GUtTableKey1<int>& TableOf(int kind);
    /// What the player has bought since coming back.
    static int Charged();

    /// The welcome gift hasn't been received, or the pack that follows it hasn't been bought.
    static bool IsGiftWaiting();
    static TableRow GiftRow();
    static TableRow PackRow();
    static List<Ref<Item>> ItemsOf(const TableRow& giftOrPack);

    // The replies name no items: these credit and show what the tables say.
    static void ReceiveGift(const Completion& done);
    static void BuyPack(const Completion& done);
    void Claim(int kind, int rewardID, const Completion& done);

    /// From 1. Each reset hour after the start begins another day.
    static int EventDay(DateTime start, DateTime now, int resetHour);

    Dictionary<int, Dictionary<int, int>> m_Record; ///< the state by kind and reward

private:
    void Read(const CJsonValue& reply);
};
