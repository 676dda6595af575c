#include "game/ui/screens/heroes/bonds/UIFetterView.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/session/Main.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/heroes/HeroViews.h"

DESCRIBE(UIFetterStage, m_goTextureParent, m_NoOpen, m_LevelName, m_OpenTime, ("private"), m_goHeroTexture)
DESCRIBE(UIFetterView, ("private"), m_HeroList, m_openStages)

namespace {

int BondStageOf(const Hero& hero) { return TheTables().mFetterLevelTable.GetValue(hero.m_iHeroID, "LevelGroupID", 0); }

} // namespace

void UIFetterStage::Init(const Hero& hero, bool open) {
    const TableRow stage = TheTables().mFetterLevelTable.Row(hero.m_iHeroID);
    HeroViews::ShowPicture(m_goHeroTexture, concat(hero.m_iHeroID, "_B"), *m_goTextureParent);
    m_LevelName->setKey(stage.Get("UIContentID", ""));
    m_OpenTime->setKey(stage.Get("OpenTime", ""));
    m_NoOpen->setActive(!open);
    object()
        .getBelow<CUIHint>(Search::includeInactive)
        ->SetActiveType(open && CUIHint::IsHintActive(HintType::eFetterStage));
}

void UIFetterView::Initialize() {
    HeroRowWindow::Initialize();
    onShow += {this, [this] { Reset(m_ShowType); }};
}

void UIFetterView::GatherHeroes() {
    constexpr ActivityRules::Filter openings = ActivityRules::BondStageOpenings();
    m_openStages.clear();
    for (const Ref<Activity>& activity :
         Main::Instance()->ActivityManager->GetActivityList(openings.type, openings.param, openings.param2))
        m_openStages.add(activity->m_iParam);

    m_HeroList.clear();
    for (const int heroID : TheTables().mFetterLevelTable.GetIDList())
        if (const Ref<Hero> hero = ThePlayer().GetHeroByID(heroID); hero && hero->IsMainHero() && PassesFilter(heroID))
            m_HeroList.add(hero);
    sortStably(m_HeroList, [this](const Ref<Hero>& a, const Ref<Hero>& b) {
        return std::pair(IsOpen(*a), a->Power()) > std::pair(IsOpen(*b), b->Power());
    });
}

bool UIFetterView::IsOpen(const Hero& hero) const { return m_openStages.contains(BondStageOf(hero)); }

void UIFetterView::FillCard(SceneObject& cell, int position) {
    using enum ShowWindowParam;
    const Hero& hero = *m_HeroList[position];
    cell.name = concat("Hero", hero.m_iHeroID);
    cell.getBelow<UIFetterStage>()->Init(hero, IsOpen(hero));
    const auto enter = [this, stageID = BondStageOf(hero), isOpen = IsOpen(hero)] {
        if (isOpen && ScreenLinks::Difficulty.Open(eFramedPage, stageID, 0)) Hide();
    };
    cell.get<Button>()->onClick.set({this, enter});
}
