#pragma once
#include "game/data/table/GameTables.h"

/// The monthly sign-in calendar. Days are signed strictly in order; one sign a day is free, and more cost gems.
namespace SignInRules {

/// What the client and the server write for a day that was signed: with the gift's VIP share, or still owed it.
inline constexpr int signedInFull = 4, signedWithoutVip = 7;

constexpr bool IsSigned(int dayState) { return dayState >= 1 && dayState <= 9; }
constexpr bool MayOweVipShare(int dayState) { return IsSigned(dayState) && (dayState <= 3 || dayState >= 7); }

/// A day's row of the table "dailygift". A month without rows of its own has those of the year 0 and the month 0.
inline TableRow GiftOf(GameTables& tables, int year, int month, int day) {
    auto& gifts = tables.mdailygiftTable;
    return gifts.GetID2Count(year, month) > 0 ? gifts.Row(year, month, day) : gifts.Row(0, 0, day);
}

/// What a gift's amount is multiplied by from its VIP level on.
inline int VipRateOf(const TableRow& gift) { return std::max(gift.Get("VIPAdditionGiftRate", 0), 1); }

/// The gems for the month's next paid sign.
inline int PriceOfSign(GameTables& tables, int paidSigns, bool isAheadOfCalendar) {
    const TableRow price = tables.mSignPriceTable.Row(paidSigns + 1);
    return price.Get("Price", 0) * (isAheadOfCalendar ? price.Get("PresigninCostRate", 0) : 1);
}

} // namespace SignInRules
