#pragma once
#include "game/ui/framework/CUIWindow.h"

class RowPool;
class WarProvince;

/// A place's line in the overview.
class WarPlaceLine : public Component {
public:
    Ref<Label> PlaceName, PlayerName;

private:
    static const Type description;
};

/// Every area with its king, and every place with its holder.
class UINationalWarsOverView : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/NationalWars/UINationalWarsOverView";

    void Initialize() override { Init(); }
    /// Draws it from the model.
    void Init();

    /// By area. Each has the label "King" and a `RowPool` of lines.
    List<Ref<WarProvince>> Provinces;

private:
    static const Type description;

    static void SetPlaceData(RowPool& lines, int area);
};
