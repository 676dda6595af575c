#pragma once

namespace Game {

/// The saved teams of the modes. A stage names its own in the level's column "Team".
namespace UseTeamIndex {
enum : int {
    None,
    DefPVP,
    AtkPVP,
    StoryARAM,
    RankARAM,
    GuildARAM,
    FormationPVP,
    SingleRunes,
    WorldMine,
    NationalWars,
    NationalWarsForFight,
    WorldBoss
};
} // namespace UseTeamIndex

/// What a level may demand of each hero. The numbers are those of its columns "LevellimitType_…".
enum class LevelLimitType { None, Sex, Lv, Attribute, Character, HeroPower };

} // namespace Game

/// What the formation screen is opened for.
enum class TeamPurpose {
    EnterFight,
    SetGroup, ///< the arena's defenders
    Arena,
    Expedition,
    ARAMSetGroup,
    ARAMEnterFight,
    ARAMGuild,
    Runes,
    RunesWolrd,
    NationalWars,
    NationalWarsForFight,
    RaidsExpedition, ///< a sweep of the expedition
    WorldBoss,
    // The power-up guide's lists of heroes who lag behind in one respect, or aren't owned yet
    Goddness_Level,
    Goddness_Rank,
    Goddness_Star,
    Goddness_Skill,
    Goddness_Fetter,
    Goddness_Equip,
    Goddness_Enchance,
    Goddness_NoHero
};
