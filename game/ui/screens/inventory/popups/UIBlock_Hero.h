#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Hero;
class UIHeroIcon;

/// A hero as a line of 240 by 56: a small tile at the origin, and the name to its right.
class UIBlock_Hero : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/BackPack/UIBlock_Hero";

    /// From rank 2 on the name ends in "+1", "+2" and so on.
    void SetHero(int heroID, int rank);
    void SetHero(const Ref<Hero>& hero);
    void Show() { SetPartsShown(true); }
    void Hide() { SetPartsShown(false); }

    Ref<UIHeroIcon> HeroIcon;
    Ref<Label> HeroName;

private:
    static const Type description;

    void SetPartsShown(bool shown);
};
