#include "game/ui/screens/pvp/lanes/UIARAMResult.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/session/Main.h"
#include "game/ui/framework/notices/ShareScreen.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"

DESCRIBE(UIARAMCharScore, m_Icon, m_HeroName, m_KillCount, m_DeadCount)
DESCRIBE(UIARAMPlayerResult, m_Victory, m_Defeat, m_Score, Rows)
DESCRIBE(UIARAMResult, m_Score, m_LeftResult, m_RightResult, m_CloseButton, m_ShareButton, Sides, ("private"),
         fnFinished)

namespace {

void FillLaneResult(SceneObject& window, bool won, int /*points*/, int gain, const Action& onFinished) {
    const BattleInfo& session = *BattleInfo::Instance();
    window.get<UIARAMResult>()->Init(won, gain, session.m_playerResult, session.e_playerResult, onFinished);
}

const ScreenPlug laneResultPlug(ScreenLinks::AramResult, FillLaneResult);

} // namespace

void UIARAMCharScore::Init(const ARAMRecord& record) {
    const bool hasHero = record.m_Hero && record.m_Hero->m_iHeroID != 0;
    object().setActive(hasHero);
    if (!hasHero) return;
    m_Icon->Init(record.m_Hero, {}, UIHeroIcon::Type::eNormal);
    m_HeroName->setText(record.m_Hero->ColorNamePlus(true, true));
    m_KillCount->setText(concat(record.m_iKill));
    m_DeadCount->setText(concat(record.m_iDead));
}

void UIARAMPlayerResult::Init(bool win, const ARAMPlayerRecord& record) {
    m_Victory->setActive(win);
    m_Defeat->setActive(!win);
    m_Score->setText(concat(record.m_iScore));
    for (int i = 0; i < Rows.size(); ++i) Rows[i]->Init(record.heroes.valueOr(i));
}

void UIARAMResult::Init(bool win, int scoreChange, const ARAMPlayerRecord& own, const ARAMPlayerRecord& enemy,
                        const Action& onFinished) {
    const bool isRated = BattleInfo::Instance()->BattleType == Game::BattleType::ARAM;
    if (onFinished) fnFinished = onFinished;
    m_Score->setText(concat(scoreChange >= 0 ? "+" : "", scoreChange));
    m_Score->object().setActive(isRated);
    m_LeftResult->Init(win, own);
    m_RightResult->Init(!win, enemy);
    // The story's opponents have a monster's numbers, and no level.
    for (const Ref<UIARAMCharScore>& row : m_RightResult->Rows)
        if (!isRated) row->m_Icon->SetType(UIHeroIcon::Type::eBlock);
    Sides->play(win ? "UIARAMResult_lift" : "UIARAMResult_right");

    const auto share = [this] {
        ShareScreen({this, &UIARAMResult::ShowShareButton}, {this, &UIARAMResult::WriteShareLabel});
    };
    m_CloseButton->onClick.set({this, [this] { OnUndo(); }});
    m_ShareButton->onClick.set({this, share});
    ShowShareButton(win && isRated && TheTables().IsVersionEnable(VersionControl::FBShare));
    WriteShareLabel();
}

void UIARAMResult::WriteShareLabel() {
    m_ShareButton->object().find("Label")->get<Label>()->setKey(Main::GetShareButtonID());
}

void UIARAMResult::ShowShareButton(bool show) { m_ShareButton->object().setActive(show); }

bool UIARAMResult::OnUndo() {
    if (fnFinished) fnFinished();
    else OnClose();
    return true;
}

void UIARAMResult::OnClose() {
    if (m_Parent) m_Parent->OnClose();
    CUIWindow::OnClose();
}
