#pragma once
#include "game/foundation/Engine.h"

/// The checkpoint's keys among the preferences, and the pieces that numbered keys are joined from.
struct PlayerPrefsKey {
    static constexpr const char *IndexName = "Idx", *ListCountName = "LC", *ArrayName = "Ar_", *ArrayCountName = "ArC",
                                *DictKeyName = "DK";

    // Where the party is. A checkpoint is there when the dungeon's key is.
    static constexpr const char *DungeonID = "DID", *DungeonRoom = "DRoom", *EntryExitName = "ENE", *RoundID = "RID";
    static constexpr const char *LastAccountID = "LastAccountID", *IntoGoblinShowed = "IGS";
    // The heroes
    static constexpr const char *TeamName = "PT", *CharacterName = "Cr_";
    // The rooms
    static constexpr const char *RoomCachesName = "RCa", *RoomCachesWaveStateName = "RCaW";
    static constexpr const char *RoomObjectDataTreasureName = "ROT", *RoomObjectDataChestName = "ROC",
                                *RoomObjectDataDobjectName = "ROD", *TrapData = "TrapData";
    // The drops
    static constexpr const char *itemLeftName = "Il_", *moneyLeftName = "Ml_", *currentDropDataName = "cDD_";
    static constexpr const char *stageDropName = "Std_", *levelDropName = "Lvd_", *objectDropName = "Od_",
                                *eliteDropName = "Eld_", *bossDropName = "Bd_", *specChestDropName = "sChd_";
    static constexpr const char *ChestDropName = "Chd_", *eachChestDataName = "eChd_", *intoGoblinDropName = "Igd_",
                                *guildDropName = "Gd_", *eliteTempDropName = "Eltd_";
    // The time
    static constexpr const char *FTiming = "FTiming", *Duration = "Duration", *FAllreadyWin = "FAllreadyWin";
    /// The team has been revived, and can earn no more than one star.
    static constexpr const char* RankEqualOne = "REO";
    /// How many of the day's revivals had been paid for when the heroes were stored.
    static constexpr const char* RevivalsBefore = "RB";

    // The members of the hero in a slot
    static std::string GetHeroIDName(int slot) { return concat("Cr", slot, "_HID"); }
    static std::string GetHPName(int slot) { return concat("Cr", slot, "_H"); }
    static std::string GetMPName(int slot) { return concat("Cr", slot, "_M"); }
    static std::string GetUCName(int slot) { return concat("Cr", slot, "_U"); }
    static std::string GetUltraSkillsName(int slot) { return concat("Cr", slot, "_UL"); }
    static std::string GetTimeLeftName(int slot) { return concat("Cr", slot, "_TL"); }
    static std::string GetStayName(int slot) { return concat("Cr", slot, "_S"); }
};
