#pragma once
#include "game/ui/framework/CUIWindow.h"

class EntryList;
class PlaceBadge;
class PlayerPlate;

/// A member's best score in an instance.
class UIGuildRankSlot : public Component {
public:
    void SettingUI(std::int64_t accountID, int score, int rank);

    Ref<PlaceBadge> Place;
    Ref<PlayerPlate> Plate;
    Ref<Label> _point;
    Ref<Sprite> _bar;
    Ref<SceneObject> _my_UI;

private:
    static const Type description;
};

/// The members by their best score in one instance.
class UIGuildInstanceRank : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildInstanceRank";

    /// The entries of "guild/instancerank". Those of former members are left out.
    void SettingUI(const ValueList& entries);

    Ref<EntryList> _wrapcontent;

private:
    static const Type description;
};
