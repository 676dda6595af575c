#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;
class ItemSlot;

/// Shows what one star box holds, and claims it. It is no window: it is switched on and filled anew for each box.
class UIBattleStarRewardDialog : public Component {
public:
    /// `refresh` hears the box's number once it has been claimed.
    void Init(int box, int threshold, int rewardID, int stageID, const Dictionary<int, int>& dict,
              const Callback<void(int)>& refresh);
    void RefreshButton();

    Ref<engine::Button> CloseButton, Button;
    Ref<Label> ButtonLabel, StarAmount;
    Ref<GridLayout> ItemGrid;
    List<Ref<ItemSlot>> ItemIcons;

private:
    static const Type description;

    void Claim();

    int StageID = 0, Index = 0;
    /// The box's threshold, and the chapter's stars up to that.
    int CheckStar = 0, GotStar = 0;
    List<Ref<Item>> ItemList;
    Dictionary<int, int> LevelStarDict;
    Callback<void(int)> onClaimed;
};
