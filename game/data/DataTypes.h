#pragma once
// The enumerations that cells of the tables hold.
#include "game/foundation/Engine.h"

/// Every attribute that a hero has or an item gives. Items store their values in hundredths.
enum class ItemAttribute {
    None,
    Str,
    Dex,
    Int,
    Vit,
    AD,
    AD_Penetrate,
    AD_Crit_Damage,
    AD_Life_Steal,
    AP,
    AP_Penetrate,
    AP_Life_Steal,
    AP_Crit_Damage,
    Crit,
    AS,
    AR,
    MR,
    RR,
    HP,
    MP,
    HP_Restore,
    MP_Restore,
    CD_Reduce,
    R_HP_Per_Kill,
    R_MP_Per_Kill,
    Buff_Heal,
    Cost_Reduce,
    CR,
    Max
};

/// Attribute values in hundredths.
using AttributeMap = Dictionary<ItemAttribute, int>;

/// The kind of an item: the column "Item_Type".
enum class ItemType {
    None,
    Equip,
    Scroll,
    Orb,
    Chip,
    Consumables,
    OnSell,
    HeroCard,
    NewEquip,
    Ore,
    Skin,
    Wing,
    Relic,
    Rune,
    TreasureBox,
    Fetter,
    SelfChooseTreasureBox
};

enum class CurrencyType {
    None = 0,
    Coin = 1,
    Gem = 2,
    PVPCoin = 4,
    ExpeditionCoin = 5,
    GuildCoin = 6,
    AramCoin = 8,
    BlackCoin = 9,
    GachaCoin = 10
};

/// The main attribute of a hero or monster.
enum class EMainAttr { None, Str, Agi, Int, Vit };
/// The kind of damage that the normal attack of a hero or monster deals.
enum class ENormalAttackType { Normal, Magic };
enum class EAttackType { None, Melee, Ranged };

/// The side that a character fights on.
enum class CampType { None, PcCamp, EnemyCamp };

namespace Game {

/// How a sound of a skill plays.
enum class ESEType { Once, Loop };
/// How an effect is tied to its character.
enum class ETransformType { None, Parent, AttachTransform };

/// The kinds of level groups.
struct LevelGroupType {
    static constexpr int Easy = 0, Hard = 1, Activity = 2, MaxNum = 3;
};

} // namespace Game
