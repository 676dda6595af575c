#include "game/ui/screens/special/mines/UIRunesWar.h"

#include "engine/widgets/Widgets.h"
#include "game/model/player/Player.h"
#include "game/model/special/MineManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/special/HoldingViews.h"
#include "game/ui/screens/special/mines/MineViews.h"
#include "game/ui/screens/special/mines/UIRunesWorldWarLog.h"
#include "game/ui/screens/special/mines/UIRunesWorldWarReward.h"

DESCRIBE(UIRunesWar, SingleState1, SingleState2, SingleState3, SingleDoBtn, btnTextLable, btnTimeLable, stoneTexture,
         topBtn1, topBtn2, topBtn3, _HeroList, ("private"), m_State)

namespace {

MinePerson& OwnMine() { return *ThePlayer().mineManager->m_MinePerson; }

} // namespace

void UIRunesWar::Initialize() {
    SingleDoBtn->onClick += {this, &UIRunesWar::SingleBtn};
    topBtn1->onClick += [] {
        if (const auto yield = TheWindows().ShowWindow<UIRunesWorldWarReward>(ShowWindowParam::ePage))
            yield->initSingle();
    };
    topBtn2->onClick += [] { Tell(Translations::text("MineNoDefenceRecord")); };
    topBtn3->onClick += [] { UIRunesWorldWarExplan::Open(false); };
    Refresh();
}

void UIRunesWar::Refresh() {
    using enum MineState;
    constexpr int workedStone = 62, idleStone = 63;
    const MinePerson& mine = OwnMine();
    m_State = !mine.m_bUsing ? eEmpty : mine.MineTimeCountDown() > 0 ? eUsing : eEnd;
    SingleState1->setActive(m_State == eEmpty);
    SingleState2->setActive(m_State == eUsing);
    SingleState3->setActive(m_State == eEnd);
    SingleDoBtn->setUsable(m_State != eUsing);
    btnTextLable->setKey(m_State == eEmpty ? "UI320007" : "UI320003");
    btnTimeLable->setText(MineViews::CountDownText(mine.MineTimeCountDown()));
    MineViews::ShowStone(*stoneTexture, m_State == eEmpty ? idleStone : workedStone);
    if (m_State == eUsing) MineViews::ShowMiners(_HeroList, Holding::OwnHeroes(mine.m_HeroIDList), true);
}

void UIRunesWar::update() {
    if (m_State != MineState::eUsing) return;
    const int secondsLeft = OwnMine().MineTimeCountDown();
    if (secondsLeft > 0) btnTimeLable->setText(MineViews::CountDownText(secondsLeft));
    else Refresh();
}

void UIRunesWar::SingleBtn() {
    const Action refresh{this, &UIRunesWar::Refresh};
    if (m_State == MineState::eEnd) OwnMine().EndMine(refresh);
    else HoldingViews::ChooseTeam(Game::UseTeamIndex::SingleRunes, {this, [refresh] { OwnMine().UseMine(refresh); }});
}
