#pragma once
#include "game/foundation/Engine.h"

/// The gem store's receipts, and those of the gift packs.
enum class IAPType { IAP, GiftIAP };

/// Where a receipt waits between the store and the server: nine slots in the preferences, for one family and for the
/// account that was logged in when this was made. They are numbered from 1, and 0 is none.
class PendingReceipts {
public:
    static constexpr int slotCount = 9;

    explicit PendingReceipts(IAPType family);

    IAPType Family() const { return m_family; }
    bool IsOfThisAccount() const { return m_prefix == PendingReceipts(m_family).m_prefix; }

    bool isIapDataNull(int slot) const { return GetIAPData(slot).empty(); }
    std::string GetIAPData(int slot) const;
    /// The gem store's item; a gift's id stands in its receipt.
    int GetIAPItemID(int slot) const;
    /// The first slot after that one which holds a receipt.
    int NextPending(int after = 0) const;
    /// The first empty slot, or else the first whose receipt has waited for more than three days.
    int SlotForNext() const;

    /// A receipt is kept only once. False when there is no slot for it, or the preferences can't be written.
    bool SeveIapData(const std::string& receipt, int itemID) const;
    void ClearIAPData(const std::string& receipt) const;

private:
    int GetIAPNumber(const std::string& receipt) const;
    int AgeInDays(int slot) const;
    std::string Key(int slot, std::string_view part = "") const { return concat(m_prefix, slot, part); }

    IAPType m_family;
    std::string m_prefix;
};
