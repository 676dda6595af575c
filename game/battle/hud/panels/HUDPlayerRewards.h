#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class TreasureObject;

/// The counters of the gold and the items that have been picked up.
// Unfinished: all but what the hub asks.
class HUDPlayerRewards : public Component {
public:
    void Init();
    void ShowPickSFX(const Ref<TreasureObject>& treasure, const Callback<Vec3(Vec3)>& worldToHud);
    void MoneyCountStart();
    void UpdateRewardAmount();
    void LoadCurrentCount(int moneyCount, int itemCount);

    Ref<engine::Panel> Panel;
    Ref<SceneObject> HUDScreenFront, pHUDMissionMessage;
};
