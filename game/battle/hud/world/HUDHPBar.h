#pragma once
#include "game/battle/hud/world/BarTypes.h"
#include "game/foundation/Engine.h"

class HUDBossHPBarSprite;

/// An actor's health bar.
// Unfinished: all but what a character asks.
class HUDHPBar : public Component {
public:
    void UpdateValue(int value, int maximum);
    void UpdateResistBar(int value, int maximum);
    void RefreshHUDBuff();
    void ShowBar(bool shown, bool changeEnable);
    bool isShowBar() const;
    void SetToBecomeMissionEnemy(bool yes);
    void Add_ARAM_Type_Bar(ARAM_Bar_Type type, int towerLevel);
    void Update_ARAM_Type_MaxHp(int maximum);
    void Remove_ARAM_Type_Bar();

    bool isBoss = false;
    /// Nothing but for a boss.
    Ref<HUDBossHPBarSprite> _bossHpBarTexture;
};
