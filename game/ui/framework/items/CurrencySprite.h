#pragma once
#include "game/data/DataTypes.h"

/// The sprite that stands before a price in that currency. Empty for what has none, such as an item that is used as
/// money.
constexpr std::string_view CurrencySprite(CurrencyType currency) {
    switch (currency) {
    case CurrencyType::Coin: return "ID_top_p14";
    case CurrencyType::Gem: return "ID_top_p12";
    case CurrencyType::PVPCoin: return "ID_top_p19";
    case CurrencyType::ExpeditionCoin: return "ID_top_p22";
    case CurrencyType::GuildCoin: return "ID_top_p20";
    case CurrencyType::AramCoin: return "ID_top_p25";
    case CurrencyType::BlackCoin: return "ID_icon_item9_a";
    case CurrencyType::GachaCoin: return "ID_top_p23";
    default: return {};
    }
}

/// By the currency's item id.
constexpr std::string_view CurrencySprite(int itemID) { return CurrencySprite(CurrencyType{itemID}); }
