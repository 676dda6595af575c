#pragma once

namespace Game {

/// The kinds of battle. The numbers below 100 are the "Type" of a stage; the large ones are the ids of their levels.
enum class BattleType {
    None = 0,
    Normal = 10,
    Elite = 11,
    Cave = 20,
    Fetter = 30,
    Expedition = 40,
    Guild = 50,
    ARAMStory = 60,
    Pyramid = 70,
    Unlimited = 80,
    Festival = 90,
    WorldBoss = 100,
    NationalWars = 110,
    PVP = 90013,
    ARAM = 90021,
    PVP2 = 90031,
    PVP3 = 90032,
    Mine = 90039,
    PVP4 = 90040,
    Opening = 100001
};

inline constexpr BattleType allBattleTypes[] = {
    BattleType::None,       BattleType::Normal,    BattleType::Elite,        BattleType::Cave,    BattleType::Fetter,
    BattleType::Expedition, BattleType::Guild,     BattleType::ARAMStory,    BattleType::Pyramid, BattleType::Unlimited,
    BattleType::Festival,   BattleType::WorldBoss, BattleType::NationalWars, BattleType::PVP,     BattleType::ARAM,
    BattleType::PVP2,       BattleType::PVP3,      BattleType::Mine,         BattleType::PVP4,    BattleType::Opening};

} // namespace Game
