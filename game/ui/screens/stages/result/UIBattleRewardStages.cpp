/*
 * Builds and runs the sequence of stages in the result window. SetState queues them in
 * m_StateMachine: the entry clip, a loop that waits for the server and the player, the experience
 * stages for eReward, and then either the reward stages or a single closing stage. A stage usually
 * starts a clip, routine or dialog and hands it MoveOn as its follow-up. Since a skip can overtake
 * such a follow-up, m_iStagesBegun numbers the stages, and InThisStage drops calls that belong to
 * an earlier one.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "engine/widgets/input/DefaultButton.h"
#include "game/audio/GameSoundManager.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/special/NationalWarsManager.h"
#include "game/net/CJsonValue.h"
#include "game/platform/Option.h"
#include "game/ui/framework/AnimationExtensions.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/counters/CStateMachine.h"
#include "game/ui/framework/counters/UIEXPBar.h"
#include "game/ui/screens/stages/result/UIBattleReward.h"
#include "game/ui/screens/stages/result/WonItemList.h"

namespace {

constexpr std::string_view victoryClip = "UI_battlereward_01in", defeatClip = "UI_battlereward_exp_in_lose",
                           waitingClip = "UI_battlereward_01loop", heroExpClip = "UI_battlereward_01_exp";
constexpr float heroBarSeconds = 1, firstRewardBoxSeconds = 2;

// A formation battle has one window type for both outcomes, so the session's pvptype decides. The
// other defeats have types of their own.
bool IsDefeat(UIBattleReward::UIType type) {
    using enum UIBattleReward::UIType;
    if (type == eFormationPVP) return BattleInfo::Instance()->pvptype == BattleInfo::PVPtype::lose;
    return type == eLose || type == eMineLose || type == eNationalWarsLose;
}

// The types listed here go straight to the closing stage. A lost formation battle isn't among them
// and still runs the reward stages.
bool HasRewardStages(UIBattleReward::UIType type) {
    using enum UIBattleReward::UIType;
    return !List{eLose, eEndless, eMineWin, eMineLose, eNationalWarsWin, eNationalWarsLose}.contains(type);
}

} // namespace

void UIBattleReward::SetState() {
    AddEntryStage();
    AddLoopStage();
    if (m_Type == UIType::eReward) AddExpStages();
    if (HasRewardStages(m_Type)) SetRewardState();
    else AddClosingStage();
}

void UIBattleReward::AddStage(Action onBegin, Action onSkip, Action onEnd, Callback<void(float)> onUpdate) {
    // The count rises before onBegin runs, so that a MoveOn made inside it carries this stage's
    // number. onBegin is called unchecked and must be set; the other actions may be left out.
    const auto begin = [this, onBegin] {
        ++m_iStagesBegun;
        onBegin();
    };
    m_StateMachine->Add({this, begin}, std::move(onUpdate), std::move(onEnd), std::move(onSkip));
}

// The number is copied when the action is made, so call this, and MoveOn, while the stage runs and
// not while the queue is built. An action made in stage 3 does nothing once stage 4 has begun;
// otherwise a clip that ends late would move the window on twice. HasStagesLeft covers the last
// stage, after which the count no longer rises.
Action UIBattleReward::InThisStage(const Action& action) {
    return {this, [this, action, stage = m_iStagesBegun] {
                if (stage == m_iStagesBegun && HasStagesLeft()) action();
            }};
}

Action UIBattleReward::MoveOn() {
    return InThisStage({this, [this] { m_StateMachine->Next(); }});
}

void UIBattleReward::AddEntryStage() {
    const auto lose = [this] {
        SetCards(Widget::grayShader);
        m_LosePanel->object().setActive(true);
        PlayAnimation(m_Animation, defeatClip, MoveOn());
    };
    if (IsDefeat(m_Type)) return AddStage({this, lose});

    const auto entered = [this] {
        m_StateMachine->Next();
        SkipWaitOfRun();
    };
    const auto win = [this, entered] {
        SetCards(Widget::plainShader);
        ShowSFX("UILocal/SFX/sfx_ui_victory");
        m_VictoryPanel->object().setActive(true);
        PlayAnimation(m_Animation, victoryClip, InThisStage({this, entered}));
    };
    AddStage({this, win}, {this, [this] { JumpToEndOf(victoryClip); }});
}

// Nothing in this stage moves on by itself, so it lasts until it is skipped. Each update ties both
// prompts to m_bServerReturn, which keeps them hidden until the report is answered or refused.
void UIBattleReward::AddLoopStage() {
    const auto prompt = [this](bool shown) {
        m_Continue->setActive(shown);
        m_Leave->setActive(shown);
    };
    const Action end{this, [this, prompt] {
                         JumpToEndOf(waitingClip);
                         HideSFX();
                         prompt(false);
                     }};
    AddStage({this, [this] { m_Animation->play(waitingClip); }}, end, end,
             {this, [this, prompt](float) { prompt(m_bServerReturn); }});
}

// Called both when the victory clip ends and when the answer arrives. The entry is stage 1 and the
// loop stage 2, so an answer that comes during the entry doesn't cut the clip short.
void UIBattleReward::SkipWaitOfRun() {
    constexpr int waitingStage = 2;
    if (m_iStagesBegun == waitingStage && Option::Instance()->autoRepeating()) Skip();
}

void UIBattleReward::AddExpStages() {
    AddStage({this, [this] { PlayAnimation(m_Animation, heroExpClip, MoveOn()); }},
             {this, [this] { JumpToEndOf(heroExpClip); }});
    // Used for the skip and for the normal end, so the bars are completed either way.
    const Action complete{this, &UIBattleReward::CompleteHeroBars};
    AddStage({this, [this] { ExpController()->Play(true, heroBarSeconds, MoveOn()); }}, complete, complete);
}

void UIBattleReward::AddClosingStage() {
    // This runs while the queue is built, before the first stage begins.
    if (m_Type == UIType::eEndless) {
        BattleInfo::Instance()->ClearInfo.clear();
        BattleInfo::Instance()->BattleRewardEnd = false;
    }
    const Action leave{this, [this] {
                           BattleInfo::Instance()->IsNationalWars = false;
                           OnClose();
                       }};
    // A national war that was won is reported here, since SendReport has no request for it. The
    // window closes whether the server accepts or refuses; the other types close at once.
    const auto begin = [this, leave] {
        if (m_Type != UIType::eNationalWarsWin) return leave();
        ThePlayer().nationalWarsManager->ChallengeResult(true,
                                                         {leave, {this, [leave](const std::string&) { leave(); }}});
    };
    AddStage({this, begin}, leave);
}

void UIBattleReward::SetRewardState() {
    const auto playItems = [this] {
        GameSoundManager::Instance()->PlaySoundVoice("Voice_UIBattleReward_GetReward_01");
        // The arenas have hidden the list.
        if (m_IconList->object().isActive()) m_IconList->Play(MoveOn());
        else m_StateMachine->Next();
    };
    const auto skipBox = [this] {
        m_BoxPanel->object().setActive(false);
        // The dialog gets no follow-up, so closing it moves no stage: the skip has dealt with this
        // one.
        if (CollectFirstReward()) OpenFirstReward({});
    };
    AddStage({this, &UIBattleReward::ShowBanner});
    if (m_Type != UIType::eArena) AddStage({this, playItems}, {this, [this] { m_IconList->Skip(); }});
    AddStage({this, &UIBattleReward::ShowLevelUpAndFeatures});
    AddStage({this, &UIBattleReward::ShowFirstRewardBox}, {this, skipBox});
    AddStage({this, &UIBattleReward::ShowButtons});
}

// Chains up to two pop-ups, each opening the next through its follow-up. A first clear that takes
// the player from level 9 to 10 shows the level-up, then the opened features, then moves on; with
// neither, the stage ends at once. A refused battle doesn't count as a first clear.
void UIBattleReward::ShowLevelUpAndFeatures() {
    const bool isFirstClear = !m_bRefused && ThePlayer().GetStageRecordData(m_iStageID, "Clear") == 1;
    const Action moveOn = MoveOn();
    const Action showFeatures{this, [this, moveOn] { TheWindows().ShowStageSystemOpen(m_iStageID, moveOn); }};
    const Action next = isFirstClear ? showFeatures : moveOn;
    if (ThePlayer().Level() == m_iOldLevel) next();
    else TheWindows().ShowLevelUp(m_iOldLevel, ThePlayer().Level(), next);
}

// Says whether a reward waits for its dialog. It is taken only once.
bool UIBattleReward::CollectFirstReward() {
    // After the first collection this says whether the items are still here. OpenFirstReward
    // empties the list, so a skip after the dialog has opened doesn't open it again.
    if (HadFirstReward) return !m_FirstReward.empty();
    const Value reward = BattleInfo::Instance()->returnData.valueOr("FirstTimeReward");
    for (const auto& [id, amount] : CJsonValue::NamedIntegers(reward)) m_FirstReward.add(make<Item>(id, amount));
    // Takes the ids out of the player's guild data, so another result window won't show them
    // again. Each id becomes an item of its own with amount 1.
    for (const int id : std::exchange(ThePlayer().GuildInformation->GuildInstanceItem, {}))
        m_FirstReward.add(make<Item>(id, 1));
    return HadFirstReward = !m_FirstReward.empty();
}

void UIBattleReward::ShowFirstRewardBox() {
    if (!CollectFirstReward()) return m_StateMachine->Next();
    m_BoxPanel->object().setActive(true);
    m_BoxPanel->object().get<ClipPlayer>()->play();
    // If the box is skipped during the wait, skipBox has opened the dialog already, and
    // InThisStage keeps the timer from doing so again.
    run(waitforsecond(firstRewardBoxSeconds, InThisStage({this, [this] { OpenFirstReward(MoveOn()); }})));
}

// The drops of a guild's instance go to the guild, so they are only shown.
void UIBattleReward::OpenFirstReward(const Action& then) {
    const auto closed = [this, then] {
        RewardDialogClosed = true;
        then.callIfSet();
    };
    m_BoxPanel->object().setActive(false);
    const bool isGuilds = m_Type == UIType::eGuildInst;
    TheWindows().ShowRewardDialog(isGuilds ? Translations::text("UI20789") : "",
                                  Translations::text(isGuilds ? "UI20788" : "UI20043"),
                                  std::exchange(m_FirstReward, {}), !isGuilds, {this, closed});
}

void UIBattleReward::ShowButtons() {
    LeaveEnterToTheButtons();
    const auto shown = [this] {
        // The last stage is finished first, and only then may an automatic run start the next
        // battle.
        m_StateMachine->Next();
        if (Option::Instance()->autoRepeating()) OnAgain();
    };
    PlayAnimation(m_CommonPanelAnimation, "UI_battlereward_ok_in", InThisStage({this, shown}));
}

// There is nothing left to skip, so Enter presses the orange button.
void UIBattleReward::LeaveEnterToTheButtons() { m_Button->object().get<DefaultButton>()->setEnabled(false); }

void UIBattleReward::PlayAnimation(const Ref<ClipPlayer>& player, std::string_view clip, const Action& onFinished) {
    // Stopped first, so that a clip that is still playing starts over.
    player->stop(clip);
    run(AnimationExtensions::PlayWithOptions(player, std::string(clip), onFinished));
    player->sample();
}

// Brings the window to the pose that the clip would have left, so that a skipped stage looks
// finished. The pose must be sampled before the clip is stopped; a clip that can't be played
// changes nothing.
void UIBattleReward::JumpToEndOf(std::string_view clip) {
    const Ref<ClipState> state = m_Animation->play(clip);
    if (!state) return;
    state->setTime(state->lengthSeconds());
    m_Animation->sample();
    m_Animation->stop(clip);
}

// The action is taken by value because the routine outlives the caller's statement; a reference
// could dangle after the wait.
Routine UIBattleReward::waitforsecond(float delay, Action action) {
    co_await seconds(delay);
    action.callIfSet();
}
