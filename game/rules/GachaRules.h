#pragma once
#include "game/rules/Currency.h"
#include "game/rules/QuestTypes.h"

/// The three gachas, which the player knows as wishes.
enum class GachaType { Coin, Gem, Vip };

/// One way to draw. A kind with a price never falls back on a ticket, nor one with a ticket on gems.
struct GachaKind {
    GachaType type;
    int count;
    std::string_view priceSetting;       ///< names the price
    std::string_view ticketSetting = {}; ///< or else the ticket's item id

    bool TakesTicket() const { return !ticketSetting.empty(); }
    /// Only these are ever free.
    bool IsPaidSingle() const { return count == 1 && !TakesTicket(); }
    /// These count towards the guaranteed draw.
    bool IsGemSingle() const { return type == GachaType::Gem && count == 1; }
    /// Its item id.
    int Currency() const { return type == GachaType::Coin ? ItemIds::coin : ItemIds::gem; }
};

namespace GachaKinds {

inline constexpr GachaKind coinOne{GachaType::Coin, 1, "GachaNormal"};
inline constexpr GachaKind coinTen{GachaType::Coin, 10, "GachaNormalTen"};
inline constexpr GachaKind gemOne{GachaType::Gem, 1, "GachaGem"};
inline constexpr GachaKind gemTen{GachaType::Gem, 10, "GachaGemTen"};
inline constexpr GachaKind gemTicket{GachaType::Gem, 1, {}, "GemGachaItem"};
inline constexpr GachaKind vipSix{GachaType::Vip, 6, "GachaVip"};
inline constexpr GachaKind vipTicket{GachaType::Vip, 6, {}, "VipGachaItem"};

inline constexpr std::array all{coinOne, coinTen, gemOne, gemTen, gemTicket, vipSix, vipTicket};

} // namespace GachaKinds

/// How many single gem draws are left until the guaranteed one, which is the next for 1. `windows` are the distances
/// between guaranteed draws, and the last of them repeats. 0 without any.
inline int DrawsUntilGuarantee(const engine::List<int>& windows, int drawsMade) {
    for (const int window : windows) {
        if (drawsMade < window) return window - drawsMade;
        drawsMade -= window;
    }
    return windows.empty() || windows.back() < 1 ? 0 : windows.back() - drawsMade % windows.back();
}

/// Tells the quests of a draw through `report(QuestType, QuestSystem, value)`.
template<class Report> void ReportDraw(const GachaKind& kind, Report report) {
    using enum QuestSystem;
    if (kind.type == GachaType::Vip) {
        report(QuestType::UseSystem, UseVipGacha, 1);
        for (const QuestSystem system : {UseVipGacha, UseGacha}) report(QuestType::StaticUseSystem, system, 1);
        return;
    }
    for (const QuestType type : {QuestType::UseSystem, QuestType::StaticUseSystem})
        for (const QuestSystem system : {kind.type == GachaType::Coin ? CoinGacha : GemGacha, AllGacha, UseGacha})
            report(type, system, kind.count);
}
