#include "game/platform/Analytics.h"

void Analytics::SendEvent(std::string_view token) {
    if (!token.empty()) logInfo("Analytics: ", token);
}

void Analytics::SendRevenue(std::string_view token, double amount, std::string_view currency,
                            std::string_view transactionId) {
    if (!token.empty()) SendEvent(concat(token, " ", amount, " ", currency, " ", transactionId));
}

void Analytics::SendTeamPowerLevel(int level) {
    static const Dictionary<int, std::string_view> tokens{
        {2, "m2rjqa"}, {3, "t6woxe"},  {4, "p4nuhd"},  {5, "z8cfra"},  {6, "b1qtwn"},  {7, "r5mozu"}, {8, "j3vkcy"},
        {9, "x7pdne"}, {10, "k9tagr"}, {12, "f2ohzm"}, {15, "u6rnvc"}, {20, "d8kqow"}, {30, "s4yjte"}};
    SendEvent(tokens.valueOr(level));
}
