#include "game/ui/screens/inventory/enhance/FastEnchanceLog.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/inventory/TargetsLocked.h"
#include "game/ui/screens/inventory/enhance/EnhancingPage.h"

DESCRIBE(UIEnchanceLog, Line, m_Times, m_Successs, m_Fail, Paid)
DESCRIBE(FastEnchanceLog, m_FastLogScroll, m_FastLogWrap, m_FastInObject, m_FastOutObject, m_FastSkipButton, Advice,
         ("private"), onAttemptShown, onEnd, m_listLog, writtenCount, m_bFastAnimation, m_FastLogPanelPos)

namespace {

constexpr int logLinesInView = 3;
constexpr float flyInSeconds = 0.3f, fadeOutSeconds = 0.5f, logScrollStrength = 50;

} // namespace

void UIEnchanceLog::Init(int times, const EnchanceCost& attempt) {
    Line->setActive(true);
    m_Times->setText(FillText("UI40040", {{"%count", times}}));
    Paid->Show(attempt.m_iCoin, attempt.m_iTicket, attempt.m_iGem);
    m_Successs->setKey(attempt.m_eState == EnchanceCost::State::FullPoint ? "UI41013" : "UI41014");
    SetShown(m_Successs, attempt.IsSuccess());
    SetShown(m_Fail, !attempt.IsSuccess());
}

void FastEnchanceLog::whenCreated() { m_FastSkipButton->onClick += {this, &FastEnchanceLog::Skip}; }

void FastEnchanceLog::ShowLog(const List<EnchanceCost>& attempts) {
    m_listLog = attempts;
    writtenCount = 0;
    Advice->setActive(false);
    m_FastLogWrap->ShowEntries(attempts.size(), {this, &FastEnchanceLog::FillLine});
    m_FastLogPanelPos = m_FastLogScroll->object().localPosition();
    SetPlaying(true);
    run(PlayLog());
}

void FastEnchanceLog::FillLine(SceneObject& row, int index) {
    if (index < writtenCount) row.get<UIEnchanceLog>()->Init(index + 1, m_listLog[index]);
    else row.get<UIEnchanceLog>()->Hide();
}

Routine FastEnchanceLog::PlayLog() {
    const TargetsLocked lock;
    for (int index = 0; index < m_listLog.size(); ++index) {
        for (const Ref<SpringMover> way = ScrollTo(index); way->isEnabled();) co_await nextFrame();
        GameSoundManager::Instance()->PlaySoundUI(m_listLog[index].IsSuccess() ? "UI_Enchance_motion_Success"
                                                                               : "UI_Enchance_motion_hit01");
        Fly(*m_FastInObject, index);
        co_await seconds(flyInSeconds);

        m_FastInObject->Hide();
        ++writtenCount;
        m_FastLogWrap->ResetAll();
        Fly(*m_FastOutObject, index);
        co_await seconds(fadeOutSeconds);
        onAttemptShown(m_listLog[index]);
    }
    OnEndFastAnimation();
}

void FastEnchanceLog::Fly(UIEnchanceLog& line, int index) {
    const int place = std::min(index, logLinesInView - 1);
    line.Init(index + 1, m_listLog[index]);
    line.object().setLocalPosition({0, static_cast<float>(-m_FastLogWrap->itemSize * place), 0});
    PlayTweens(line.object());
}

Ref<SpringMover> FastEnchanceLog::ScrollTo(int index) {
    const int linesAbove = std::max(index + 1 - logLinesInView, 0);
    const Vec3 way{0, static_cast<float>(linesAbove * m_FastLogWrap->itemSize), 0};
    return SpringMover::send(m_FastLogScroll->object(), m_FastLogPanelPos + way, logScrollStrength);
}

void FastEnchanceLog::Skip() {
    if (!m_bFastAnimation) return;
    stopRoutines();
    writtenCount = m_listLog.size();
    m_FastLogWrap->ResetAll();
    ScrollTo(writtenCount - 1);
    OnEndFastAnimation();
}

void FastEnchanceLog::OnEndFastAnimation() {
    m_FastInObject->Hide();
    m_FastOutObject->Hide();
    SetPlaying(false);
    onEnd();
}

void FastEnchanceLog::SetPlaying(bool isPlaying) {
    m_bFastAnimation = isPlaying;
    m_FastLogScroll->setEnabled(!isPlaying);
    SetShown(m_FastSkipButton, isPlaying);
}
