#pragma once

/// The buildings and people of the lobby town.
enum class LobbyCharacterType {
    MainPlayer = 0,
    InfiniteDungeon = 1,
    Battle = 2,
    Cave = 3,
    SkyLand = 4,
    BlackSmith = 5,
    PVP = 6,
    ARAM = 7,
    Guild = 8,
    TradingPort = 9,
    BlackMarket = 10,
    Pyramid = 11,
    Jungle = 12,
    Expedition = 13,
    Leaderboard = 14,
    Summon = 15,
    FreeStamina = 16,
    Music = 17,
    OtherPlayer = 18,
    COUNT = 19
};
