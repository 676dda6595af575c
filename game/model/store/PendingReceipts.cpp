#include "game/model/store/PendingReceipts.h"

#include "engine/assets/Preferences.h"
#include "game/session/Main.h"
#include "game/session/ServerClock.h"

PendingReceipts::PendingReceipts(IAPType family)
    : m_family(family), m_prefix(Main::PlayerUniqueLabel() + (family == IAPType::IAP ? "IAP" : "GiftIAP")) {}

std::string PendingReceipts::GetIAPData(int slot) const { return Preferences::text(Key(slot)); }

int PendingReceipts::GetIAPItemID(int slot) const { return Preferences::integer(Key(slot, "_ItemID")); }

int PendingReceipts::NextPending(int after) const {
    for (int slot = after + 1; slot <= slotCount; ++slot)
        if (!isIapDataNull(slot)) return slot;
    return 0;
}

int PendingReceipts::SlotForNext() const {
    constexpr int safeDays = 3;
    if (const int empty = GetIAPNumber("")) return empty;
    for (int slot = 1; slot <= slotCount; ++slot)
        if (AgeInDays(slot) > safeDays) return slot;
    return 0;
}

bool PendingReceipts::SeveIapData(const std::string& receipt, int itemID) const {
    const int held = GetIAPNumber(receipt), slot = held != 0 ? held : SlotForNext();
    if (slot == 0) return false;
    Preferences::setText(Key(slot), receipt);
    Preferences::setInteger(Key(slot, "_day"), ServerClock::ServerTime().day());
    if (m_family == IAPType::IAP) Preferences::setInteger(Key(slot, "_ItemID"), itemID);
    return Preferences::save();
}

void PendingReceipts::ClearIAPData(const std::string& receipt) const {
    const int slot = GetIAPNumber(receipt);
    if (slot == 0) return;
    for (const char* part : {"", "_day", "_ItemID"}) Preferences::remove(Key(slot, part));
    Preferences::save();
}

int PendingReceipts::GetIAPNumber(const std::string& receipt) const {
    for (int slot = 1; slot <= slotCount; ++slot)
        if (GetIAPData(slot) == receipt) return slot;
    return 0;
}

// Only the day of the month is stored, so a later one is of the month before.
int PendingReceipts::AgeInDays(int slot) const {
    const DateTime now = ServerClock::ServerTime();
    const int age = now.day() - Preferences::integer(Key(slot, "_day"));
    const int lengthOfLastMonth = (now - TimeSpan::fromDays(now.day())).day();
    return age >= 0 ? age : age + lengthOfLastMonth;
}
