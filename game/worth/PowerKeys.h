#pragma once
#include "game/data/DataTypes.h"

/// The attributes that count for power, with their columns in the power table, in the order of adding up.
inline constexpr std::pair<ItemAttribute, const char*> powerKeys[] = {
    {ItemAttribute::HP, "HP"},
    {ItemAttribute::AD, "AD"},
    {ItemAttribute::AP, "AP"},
    {ItemAttribute::AR, "AR"},
    {ItemAttribute::MR, "MR"},
    {ItemAttribute::AD_Penetrate, "ArP"},
    {ItemAttribute::AP_Penetrate, "MP"},
    {ItemAttribute::Crit, "Cri"},
    {ItemAttribute::AD_Crit_Damage, "ADCri"},
    {ItemAttribute::AP_Crit_Damage, "APCri"},
    {ItemAttribute::HP_Restore, "HPR"},
    {ItemAttribute::MP_Restore, "MPR"},
    {ItemAttribute::CR, "CR"},
};
