#pragma once
#include "game/data/DataTypes.h"

class CharController;

/// A zone that gives health and mana back to the characters of its camp. How much, and how often, is said by the
/// settings "AramTowerAddHP" and "AramTowerAddMP"; both gauges go by the seconds of the first.
class RecoveryPoint : public Component {
public:
    /// Takes those settings from the battle.
    void SetTowerData();

    CampType camp = CampType::PcCamp;
    float radius = 0;
    std::string HpRecoverySFXPath = "sfx_ID_magup", MpRecoverySFXPath = "sfx_ID_magup";

private:
    static const Type description;

    void update() override;
    void Restore(CharController& character) const;

    float perSecond = 0, time_ = 0;
    int aramTowerAddHPPercent = 0, aramTowerAddMPPercent = 0;
    bool isSetTowerData = false;
};
