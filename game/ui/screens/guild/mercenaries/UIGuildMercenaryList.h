#pragma once
#include "game/ui/framework/CUIWindow.h"

class EntryList;
class Hero;
class UIHeroIcon;

/// A hero whom the player can lend, unless it is lent already.
class UIGuildMercenaryHero : public Component {
public:
    void Setting(const Ref<Hero>& heroInfor, const Action& onclick);

    Ref<UIHeroIcon> Icon;
    Ref<SceneObject> _have_Use;

private:
    static const Type description;
};

/// The choice of a hero to lend.
class UIGuildMercenaryList : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildMercenaryList";

    /// Lists the heroes, for that slot.
    void _CreateIcon(int slot);

    /// Runs when one has been lent, just before the window closes.
    Action _addHero;
    Ref<EntryList> _grid;

private:
    static const Type description;

    void ConfirmLending(int slot, int heroID);
    void OnLent();
};
