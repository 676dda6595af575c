#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// A place where an item can be had, as a button of 240 by 108 with its picture at the origin.
class UIBlock_Level : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/BackPack/UIBlock_Level";

    static std::string BossIconOf(int levelID);

    /// A place is a row of the item guide, or else a level.
    void SetLevel(const std::string& itemID, int placeID);
    /// Leads to where the level is fought. On the campaign's map it is marked, and its sweeps count the item.
    void OnGo(int levelID);
    void OnSpecialGo(int placeID);

    Ref<Label> StageName;
    Ref<Picture> HeroIcon;
    Ref<Button> Block;

private:
    static const Type description;

    void ShowLevel(int levelID);
    void OnLevelTouched(int levelID);

    std::string ItemID = "0";
};
