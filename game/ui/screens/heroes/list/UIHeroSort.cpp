#include "game/ui/screens/heroes/list/UIHeroSort.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "game/model/heroes/Hero.h"

DESCRIBE(UIHeroSort, m_SortButtons)

namespace {

/// The higher comes first.
int SortValue(const Hero& hero, UIHeroSort::HeroSortType order) {
    using enum UIHeroSort::HeroSortType;
    const auto favouring = [own = hero.m_HeroData.m_eMainAttr](EMainAttr chosen) {
        return own == chosen ? 1 : -static_cast<int>(own);
    };
    switch (order) {
    case eLevel: return hero.m_iLevel;
    case eStar: return hero.m_iStar;
    case eRank: return hero.m_iRank;
    case eSTR: return favouring(EMainAttr::Str);
    case eAGI: return favouring(EMainAttr::Agi);
    case eINT: return favouring(EMainAttr::Int);
    case eVIT: return favouring(EMainAttr::Vit);
    default: return 0;
    }
}

} // namespace

void UIHeroSort::Sort(List<Ref<Hero>>& heroes, HeroSortType order) {
    struct Entry {
        std::pair<int, int> key;
        Ref<Hero> hero;
    };
    List<Entry> entries;
    for (const Ref<Hero>& hero : heroes) entries.add({{SortValue(*hero, order), hero->Power()}, hero});
    sortStably(entries, [](const Entry& a, const Entry& b) { return a.key > b.key; });
    for (int i = 0; i < entries.size(); ++i) heroes[i] = entries[i].hero;
}

void UIHeroSort::Init(HeroSortType current, const Callback<void(HeroSortType)>& onChosen) {
    for (int i = 0; i < m_SortButtons.size(); ++i) {
        const auto order = static_cast<HeroSortType>(i);
        if (order == current) m_SortButtons[i]->setNormalSprite("ID_button_p03");
        m_SortButtons[i]->onClick.set({this, [this, order, onChosen] {
                                           OnClose();
                                           onChosen(order);
                                       }});
    }
}
