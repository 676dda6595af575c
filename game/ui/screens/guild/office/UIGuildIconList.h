#pragma once
#include "game/ui/screens/guild/office/GuildIconShop.h"

/// A cell of the list of icons.
class UIGuildIcon : public Component {
public:
    /// With a price it is locked.
    void _settingUI(std::string_view icon, std::string_view frame, int price, const Action& onTap);

    Ref<Button> _main_Btn;
    Ref<GuildCrest> Crest;
    Ref<SceneObject> _lock;
    Ref<Label> _cost;

private:
    static const Type description;
};

/// The icons that a guild can have.
class UIGuildIconList : public GuildIconShop {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildIconList";

    /// Only the free ones, for a guild that is yet to be founded.
    void _CreateIcon();
    /// All of them; the server's list tells which the guild has bought.
    void _LoadIcon(const ValueList& owned);

    /// The frame that is drawn around each.
    std::string _rank;
    Ref<SceneObject> Stamina;

private:
    static const Type description;

    void ShowIcons(const List<int>& ids);
    void FillCell(UIGuildIcon& cell, int id);
};
