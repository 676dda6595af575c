#pragma once
#include "game/ui/screens/heroes/list/HeroRowWindow.h"
#include "game/ui/screens/heroes/list/UIHeroSort.h"

class UIHeroTeamPower;

/// The hero list. Its row has four groups: the heroes that the tutorial points at, those that can be summoned now, the
/// player's own in the chosen order, and those still to be found.
///
/// The first and the third are the player's `HeroNewGuideList` and `HeroShowList`, through which the detail window
/// browses.
class UIHeroView : public HeroRowWindow {
public:
    enum class HeroState { NewGuide, Summon, HadHero, NoHero, Hide };
    /// What a position of the row holds.
    struct Place {
        Ref<Hero> hero;
        HeroState state = HeroState::Hide;
    };
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroView";

    static bool IsHeroSummon(int heroID);
    static void ShowHeroIntro(const Ref<Hero>& hero);
    static void ShowSoulItemApproach(const Hero& hero);
    /// Leads to where the hero's card is found.
    static void ShowHeroApproach(const Hero& hero);

    Place GetHeroState(int position) const;
    /// Whether a hero belongs in another group by now.
    bool CheckSummonListRefresh() const;
    /// Redraws the cards; with `checkSummon`, groups that are out of date are built anew instead.
    void Refresh(bool checkSummon);

    void Initialize() override;
    bool OnUndo() override;
    void RefreshUI() override { Refresh(true); }

    Ref<UIHeroTeamPower> m_uiTeamPower;
    Ref<Button> m_SortButton;

private:
    static const Type description;

    void GatherHeroes() override;
    int CardCount() const override;
    void FillCard(SceneObject& cell, int position) override;

    /// The heroes that the player lacks, that pass the filter and that may be shown.
    List<int> MissingHeroIDs() const;
    void PutTutorialHeroesFirst();
    void ChooseOrder();
    void SortBy(UIHeroSort::HeroSortType order);
    void OnCardTapped(const Place& place);
    void ShowHero(const Ref<Hero>& hero);
    void Summon(int heroID);

    UIHeroSort::HeroSortType m_eSortType = UIHeroSort::HeroSortType::ePower;
    /// Ids, of which a preview is made only when its card comes into view.
    List<int> SummonHeroList, NoHeroList;
};
