#include "engine/widgets/input/TouchArea.h"
#include "game/data/CommonData.h"
#include "game/lobby/screen/UILobby.h"
#include "game/model/player/Player.h"
#include "game/model/quests/NewGuide.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/list/UIHeroView.h"
#include "game/ui/screens/heroes/skins/HeroTurntable.h"
#include "game/ui/screens/heroes/skins/UIHeroSkin2.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"
#include "game/ui/screens/tutorial/UIAVG.h"
#include "game/ui/screens/tutorial/UIAVGManager.h"

namespace {

/// How often a step looks whether the player can still follow it, and how many looks in a row may find that they can't.
constexpr float watchSeconds = 0.5f;
constexpr int mostMisses = 6;

/// This talk is shown over a window with a model, and has to stand in front of it.
constexpr int talkBeforeModels = 14002;

// One that is still opening lists them already, and hasn't measured its row yet.
void ListAllHeroes() {
    const Ref<UIHeroView> list = TheWindows().GetWindow<UIHeroView>();
    if (list && !list->IsTween()) list->Reset(UIHeroView::HeroType::eAll);
}

void HideWardrobeModelDuring(UIAVG& talk) {
    const Ref<UIHeroSkin2> wardrobe = TheWindows().GetWindow<UIHeroSkin2>();
    if (!wardrobe) return;
    SceneObject& model = wardrobe->m_Turntable->object();
    model.setActive(false);
    talk._callback2 = {&model, [&model] { model.setActive(true); }};
}

} // namespace

void NewGuide::CheckType(const Action& onFinished) {
    if (IsPointless()) return NextStep();
    if (TheWindows().IsTellingNews()) {
        run(CheckTypeOnceQuiet(onFinished));
        return;
    }
    RefreshType({this, [this, onFinished] {
                     onFinished.callIfSet();
                     DoStep();
                 }});
}

void NewGuide::RefreshType(const Action& onFinded) {
    const NewGuideType* due = GetActiveType();
    if (!due) return;
    Begin(*due);
    onFinded.callIfSet();
}

void NewGuide::Begin(const NewGuideType& lesson) {
    ShowFingerLobby(false);
    m_CurType = lesson;
    m_CurStepID = lesson.m_Step;
}

bool NewGuide::IsPointless() const {
    // A gift's window may still be waiting for its picture, and says itself when it has closed.
    return m_CurStep && m_CurStep->Points() && !m_CurStep->m_bLockAll && m_CurStep->m_sType != "Close" &&
           TheWindows().getWindowCount() == 0 && !m_CurType->IsStillDue();
}

void NewGuide::DoStep() {
    if (!m_CurType) return;
    if (!TheTables().mNewGuideStepTable.HasKey(m_CurStepID) || m_passedSteps.contains(m_CurStepID)) {
        logError("Lesson ", m_CurType->m_iID, " ends at \"", m_CurStepID, "\", which is no step or came before.");
        return SetAside();
    }
    m_passedSteps.add(m_CurStepID);
    const Step step = m_CurStep.emplace(GetStep(m_CurStepID));
    const int thisStep = ++m_stepCount;
    // Who has strayed and come back has heard the lesson's first talk.
    const bool isHeard = m_CurStepID == m_CurType->m_Step && m_restarted.contains(m_CurType->m_iID);
    if (!step.IsCondition() || (step.m_sType == "AVG" && isHeard) || IsPointless()) return NextStep();

    if (step.m_sType == "OpenUI") {
        OpenWindow(step.m_sValue);
    } else if (step.m_sType == "AVG") {
        LockOthers();
        ShowAvg(parseInt(step.m_sValue).value_or(0), DuringThisStep({this, &NewGuide::NextStep}));
    } else {
        // What is left are taps that show the way, and whoever finds another has learnt as much.
        const auto holds = [](const Step& ahead) { return ahead.Points() && ahead.m_bLockAll; };
        if (std::ranges::none_of(StepsAhead(), holds)) RecordCurrent();
        if (step.m_sType == "Hero" && step.m_sParam == "UIHeroList") ListAllHeroes();
        m_watching = run(WatchTargets());
        PointAtTargets();
    }
    if (m_stepCount == thisStep) m_hasShownStep = true;
}

void NewGuide::PointAtTargets() {
    if (m_CurStep->m_bLockAll && !m_CurType->IsStillDue()) return SetAside();
    m_CurStep->m_bLockAll ? LockOthers() : UnlockOthers();
    for (const Ref<NewGuideButton>& target : Targets()) target->TargetButton();
}

void NewGuide::NextStep() {
    if (!m_CurType) return;
    m_watching.stop();
    m_isStranded = false;
    m_CurStepID = m_CurStep ? m_CurStep->m_NextStep : "";
    CheckAVG();
    for (const Ref<NewGuideButton>& target : Targets()) target->ReleaseTarget();
    UnlockOthers();
    m_CurStepID.empty() ? FinishType() : DoStep();
}

void NewGuide::FinishType() {
    if (!m_CurType) return;
    const bool isInLobby = TheWindows().getWindowCount() == 0;
    RecordCurrent();
    // It would start and end over and over.
    if (!m_CurType->m_bSave && isInLobby && !m_hasShownStep) m_setAside.add(m_CurType->m_iID);
    ClearType();
    const bool waitsForReply = TheWindows().IsConnectShown();
    if (isInLobby && waitsForReply) run(CheckTypeOnceQuiet());
    else if (isInLobby) CheckType();
    ShowFingerLobby(!IsNewGuide());
}

// The tap that ended the lesson may have asked for a window, and one notice may follow another. No lesson talks over
// them.
Routine NewGuide::CheckTypeOnceQuiet(Action onFinished) {
    do co_await nextFrame();
    while (TheWindows().IsConnectShown() || TheWindows().IsTellingNews());
    if (TheWindows().getWindowCount() == 0) CheckType(onFinished);
}

void NewGuide::ClearType() {
    if (!m_CurType) return;
    m_watching.stop();
    CheckAVG();
    for (const Ref<NewGuideButton>& target : Targets()) target->ReleaseTarget();
    m_CurType.reset();
    m_CurStep.reset();
    m_CurStepID.clear();
    m_passedSteps.clear();
    m_hasShownStep = m_isStranded = false;
    ++m_stepCount;
    UnlockAll();
}

void NewGuide::Pause() {
    IsPause = true;
    ClearType();
    UnlockAll();
}

void NewGuide::SetAside() {
    m_setAside.add(m_CurType->m_iID);
    ClearType();
    if (TheWindows().getWindowCount() == 0) CheckType();
    ShowFingerLobby(!IsNewGuide());
}

Action NewGuide::DuringThisStep(const Action& action) {
    return {this, [this, action, thisStep = m_stepCount] {
                if (m_stepCount == thisStep) action();
            }};
}

// A refused request or a stray tap can take the player away from the target. The locks must not hold them there.
Routine NewGuide::WatchTargets() {
    for (int misses = 0, looksWithoutFinger = 0;;) {
        co_await realSeconds(watchSeconds);
        if (TheWindows().IsConnectShown()) continue;
        if (CanReachTarget()) {
            misses = 0;
            // A tap takes the finger away, also one whose request then fails.
            looksWithoutFinger = std::ranges::any_of(Targets(), &NewGuideButton::HasArrow) ? 0 : looksWithoutFinger + 1;
            if (std::exchange(m_isStranded, false) || looksWithoutFinger == mostMisses) PointAtTargets();
        } else if (++misses == mostMisses) {
            m_isStranded = true;
            CheckAVG();
            UnlockOthers();
        }
        if (m_isStranded && TheWindows().getWindowCount() == 0) co_return RecoverInLobby();
    }
}

bool NewGuide::CanReachTarget() const {
    return std::ranges::any_of(Targets(), [](const Ref<NewGuideButton>& target) { return target->IsReachable(); });
}

// Lessons begin in the lobby, so one that has lost its way gets a second try from there.
void NewGuide::RecoverInLobby() {
    const NewGuideType lesson = *m_CurType;
    if (m_restarted.contains(lesson.m_iID) || !lesson.IsCondition()) return SetAside();
    m_restarted.add(lesson.m_iID);
    ClearType();
    Begin(lesson);
    DoStep();
}

void NewGuide::ShowAvg(int talkId, const Action& callback) {
    if (!m_uiAVG) m_uiAVG = UIAVGManager::Instance()->GetAVG();
    const Action done{this, [this, callback] {
                          CheckAVG();
                          callback.callIfSet();
                      }};
    m_uiAVG->object().setLocalPosition({0, 0, talkId == talkBeforeModels ? -500.f : 0});
    // A talk that goes with its scene hasn't been read, and the lesson must not go on.
    m_uiAVG->Init(talkId, UIAVG::IsBubble(talkId) ? Action() : done, CUIManager::mDepth(), UIAVG::Ending::whenRead);
    if (!UIAVG::IsBubble(talkId)) HideWardrobeModelDuring(*m_uiAVG);
}

void NewGuide::CheckAVG() {
    if (m_uiAVG) m_uiAVG->Hide();
}

void NewGuide::ShowFingerLobby(bool isOpen) {
    if (const Ref<UILobby> lobby = UILobby::Instance())
        lobby->newGuideFinger->setActive(isOpen &&
                                         ThePlayer().Level() < TheTables().GetSettingInt("NewGuideFingerEnd"));
}
