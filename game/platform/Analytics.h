#pragma once
#include "game/foundation/Engine.h"

/// Tells the attribution service of the steps that a player takes. Events go out at once and in order, also repeated
/// ones, and get no answer. This build's service is the log.
class Analytics {
public:
    static constexpr std::string_view PlayerCreatedToken = "n7tqre", OpeningEndedToken = "v9hsyk";
    static constexpr std::string_view GemPurchaseToken = "g4mbuy", GiftPurchaseToken = "p8kbuy";

    /// An empty token sends nothing.
    static void SendEvent(std::string_view token);
    static void SendRevenue(std::string_view token, double amount, std::string_view currency,
                            std::string_view transactionId);
    /// Only some levels have an event.
    static void SendTeamPowerLevel(int level);
};
