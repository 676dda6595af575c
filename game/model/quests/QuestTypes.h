#pragma once

/// What a condition of a quest, an activity quest or a level gift counts.
enum class QuestType {
    None = 0,
    QuestFinished = 1,
    QuestOver = 2,
    PlayerLevel = 3,
    ChargeMoney = 4,
    PlayedDays = 5,
    VIPLevel = 6,
    UseSystem = 7,
    StageRecord = 8,
    StageTypeRecord = 9,
    FullStarStageCount = 10,
    e11 = 11,
    DamageRecord = 12,
    CharacterMainAttrCount = 13,
    CharacterRankCount = 14,
    Stage = 15,
    StageType = 16,
    e17 = 17,
    Astro = 18,
    CharacterEquipment = 19,
    CharacterLevel = 20,
    ARAMCount = 21,
    HadStarHero = 22,
    HadHero = 23,
    AramBestRank = 24,
    GetItem = 25,
    HadEnchanceItem = 26,
    HeroPower = 27,
    ArenaBestRank = 28,
    ExpeditionLevel = 29,
    UseItem = 30,
    AramBreak = 31,
    ChargeMoneyCount = 32,
    StaticUseSystem = 33,
    StaticGetItem = 34,
    ExpeditionBestLevel = 35,
    resetElite = 36,
    GainGuildPoint = 37,
    ResetCaveTimes = 38,
    TeamPowerLevel = 39,
    getRelicDust = 40,
    relicLevel = 41,
    relicStar = 42,
    relicRank = 43,
    mineWar = 44,
    formationPvP = 45,
    endlessDungeon = 46,
    rune = 47,
    activeValue = 48,
    PVPValue = 49,
    NationalWars = 50,
    Enchanting = 51,
    Count = 52
};

/// One condition for a quest to appear or to be finished.
struct QuestCondition {
    int m_iType = 0;  ///< a `QuestType`
    int m_iParam = 0; ///< what is counted: a system, level, hero or item
    int m_iValue = 0; ///< how much it takes
};
