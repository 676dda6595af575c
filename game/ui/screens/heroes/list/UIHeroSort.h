#pragma once
#include "game/ui/framework/CUIWindow.h"

class Hero;

/// Lets the player choose the order of the hero list.
class UIHeroSort : public CUIWindow {
public:
    enum class HeroSortType { eLevel, eStar, eRank, ePower, eSTR, eAGI, eINT, eVIT };
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroSort";

    /// The highest first, or those of the chosen main attribute; among equals the stronger.
    static void Sort(List<Ref<Hero>>& heroes, HeroSortType order);

    /// `onChosen` runs when the closing has begun.
    void Init(HeroSortType current, const Callback<void(HeroSortType)>& onChosen);

    /// In the order of `HeroSortType`.
    List<Ref<Button>> m_SortButtons;

private:
    static const Type description;
};
