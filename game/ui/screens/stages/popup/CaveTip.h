#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;

/// Lists what an event's cave yields. Its opener writes the event's name and time.
class CaveTip : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/CaveTip";

    void Init(const Dictionary<int, Ref<Item>>& itemlist);

    Ref<Label> activityName, activityTime;
    Ref<GridLayout> itemgrid;

private:
    static const Type description;
};
