#pragma once
#include "game/foundation/Engine.h"

/// How fast the heroes' ultra gauges fill, from the table "UC_setting". A battle has one.
class UltraCombo : public Object {
public:
    /// What every gauge holds before its first ultra skill, and also later when the table names nothing.
    static constexpr int firstMaximum = 9999;

    /// A value that can't be read is logged, and its source gives nothing.
    void Init();
    /// The gauge's maximum after that many ultra skills; the last of the table's stays.
    int GetUltraComboMaxAmount(int index) const;

    /// These two divide the percentage of mana spent and of health lost.
    float MP_Charging() const { return MP_ChargingUCP; }
    float HP_Charging() const { return HP_ChargingUCP; }
    /// For a normal attack that deals as much as the hero's attack value.
    float NA_Charging() const { return NA_ChargingUCP; }
    /// The share of the gauge for a mission, and the factor on a ball's share.
    float QC_Charging() const { return QC_ChargingUCP; }
    float Object_Charging() const { return Object_ChargingUCP; }
    /// The seconds and the factor of the "plus".
    float Addition_Charging_Time() const { return Addition_ChargingUCP_Time; }
    float Addition_Charging_Rate() const { return Addition_ChargingUCP_Rate; }
    /// The share of mana for a cleared room.
    float QC_Charging_MP() const { return QC_ChargingMPP; }

private:
    List<int> UCP_MaxAmounts;
    float MP_ChargingUCP = 0, NA_ChargingUCP = 0, QC_ChargingUCP = 0, HP_ChargingUCP = 0, Object_ChargingUCP = 0;
    float Addition_ChargingUCP_Time = 0, Addition_ChargingUCP_Rate = 0, QC_ChargingMPP = 0;
};
