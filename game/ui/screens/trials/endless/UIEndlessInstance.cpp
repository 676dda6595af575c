#include "game/ui/screens/trials/endless/UIEndlessInstance.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/model/player/PlayerCounters.h"
#include "game/model/player/PlayerTrials.h"
#include "game/model/special/EndlessDungeon.h"
#include "game/net/CJsonValue.h"
#include "game/session/Prompts.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/AnimationExtensions.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/team/TeamRules.h"
#include "game/ui/screens/team/UITeam.h"
#include "game/ui/screens/trials/endless/EndlessInstanceSlot.h"
#include "game/ui/screens/trials/endless/UIEndlessReward.h"

DESCRIBE(UIEndlessInstance, Floors, AnimationIcon, _animation_UI, _rule_UI, reward_UI, _animation, _rule_Btn,
         _rule_Close_Btn, _reset_Btn, _fast_Btn, _reward_Btn, _reward1_Btn, _reward2_Btn, _reward3_Btn,
         _reward_Close_Btn, _rule_Text, _resetandbuy, _record_Text, _sliver_Text, _gold_Text, _reward_rule_Text,
         _reward_score, ("private"), m_rewardMode, _gotocheck, m_movement, m_listTop)

namespace {

constexpr float briskScroll = 30, slowScroll = 5;

const ScreenPlug endlessPlug(ScreenLinks::Endless, [](SceneObject& window, int view) {
    window.get<UIEndlessInstance>()->settingUI(view == 1);
});

void PlayStep() { GameSoundManager::Instance()->PlaySoundUI("UI_EndlessInstance_Down"); }

} // namespace

List<EndlessFloor> UIEndlessInstance::GetLevelList() {
    using enum EndlessFloor::State;
    GUtTableKey1<int>& table = TheTables().mEndlessLevelTable;
    const int next = The<PlayerTrials>().endlessLevel + 1;
    List<EndlessFloor> floors{EndlessFloor()};
    for (const int number : table.GetIDList())
        floors.add({.LevelID = table.GetValue(number, "LevelID", 0),
                    .Number = number,
                    .Record = table.GetValue(number, "RecordLevel", 0) == 1,
                    .Clear = number < next    ? cleared
                             : number == next ? current
                                              : locked});
    floors.add({});
    return floors;
}

void UIEndlessInstance::Initialize() {
    using TrialRules::Chest;
    AnimationIcon->setTexture(LoadIcon(The<PlayerAvatar>().GetIcon()));
    _rule_Btn->onClick += {this, [this] { _rule_UI->setActive(true); }};
    for (const Ref<Button>& close : {_rule_Close_Btn, _reward_Close_Btn})
        close->onClick += {this, [this] { OnUndo(); }};
    _reset_Btn->onClick += {this, &UIEndlessInstance::OnResetClick};
    _fast_Btn->onClick += {this, &UIEndlessInstance::OnFastClick};
    _reward_Btn->onClick += {this, &UIEndlessInstance::OpenRanking};
    _reward1_Btn->onClick += {this, [this] { GetReward(Chest::normal); }};
    _reward2_Btn->onClick += {this, [this] { GetReward(Chest::silver); }};
    _reward3_Btn->onClick += {this, [this] { GetReward(Chest::gold); }};

    const auto fill = [this](SceneObject& row, int entry) {
        row.get<EndlessInstanceSlot>()->SettingUI(GetLevelList()[entry], {this, &UIEndlessInstance::PlayeFight},
                                                  {this, [this] { OpenRewardUI(RewardMode::floor); }});
    };
    Floors->ShowEntries(GetLevelList().size(), {this, fill});
    RefreshCaptions();
}

void UIEndlessInstance::settingUI(bool afterBattle) {
    const bool hasWon = afterBattle && The<PlayerTrials>().endlessoldLevel != The<PlayerTrials>().endlessLevel;
    Move(hasWon ? Descend() : ShowProgress());
}

void UIEndlessInstance::Move(Routine movement) {
    m_movement.stop();
    m_movement = run(std::move(movement));
}

void UIEndlessInstance::RefreshUI() {
    Floors->Refill();
    RefreshCaptions();
}

void UIEndlessInstance::RefreshCaptions() {
    const PlayerCounters& counters = The<PlayerCounters>();
    _resetandbuy->setKey(counters.endlesscount < 1 ? "UI250016" : "UI250022");
    _rule_Text->setText(FillText("UI250002", {{"%number", counters.endlesscount}}));
    _record_Text->setText(FillText(
        "EndlessRecord", {{"%number", The<PlayerTrials>().bestendlesslevel}, {"%resets", counters.endlesscount}}));
    _fast_Btn->object().setActive(EndlessDungeon::CanJump());
    // Until then the floor calls on which the player stands.
    const bool isAtEnd = The<PlayerTrials>().endlessLevel >= TheTables().mEndlessLevelTable.Count();
    _reset_Btn->object()
        .getBelow<CUIHint>(Search::includeInactive)
        ->SetActiveType(isAtEnd && CUIHint::IsHintActive(HintType::eEndlessLevel));
}

bool UIEndlessInstance::OnUndo() {
    for (const Ref<SceneObject>& panel : {_rule_UI, reward_UI})
        if (panel->isSwitchedOn()) return panel->setActive(false), true;
    The<PlayerTrials>().endlessoldLevel = The<PlayerTrials>().endlessLevel;
    return CUIWindow::OnUndo();
}

// The list

void UIEndlessInstance::SetRowActions(bool areOn) {
    for (const auto& row : Floors->object().allBelow<EndlessInstanceSlot>(Search::includeInactive))
        row->setAction(areOn);
}

Routine UIEndlessInstance::TweenToNow(int progress, float strength) {
    SceneObject& view = Floors->View->object();
    if (!m_listTop) {
        co_await nextFrame();
        m_listTop = view.localPosition();
    }
    const int pitch = Floors->Rows->itemSize;
    const float furthest = std::max(GetLevelList().size() * pitch - view.get<Panel>()->height(), 0.f);
    const Ref<SpringMover> spring =
        SpringMover::send(view, *m_listTop + Vec3::up * std::min<float>(progress * pitch, furthest), strength);
    // A drag stops it too.
    while (spring->isEnabled()) co_await nextFrame();
}

Routine UIEndlessInstance::ShowProgress() {
    reward_UI->setActive(false);
    _animation_UI->setActive(false);
    RefreshUI();
    SetRowActions(true);
    co_await TweenToNow(The<PlayerTrials>().endlessLevel, briskScroll);
}

Routine UIEndlessInstance::Descend() {
    PlayerTrials& trials = The<PlayerTrials>();
    SetRowActions(false);
    co_await TweenToNow(trials.endlessoldLevel, briskScroll);
    co_await seconds(0.5f);
    _animation_UI->setActive(true);
    co_await AnimationExtensions::PlayToEnd(_animation, "UI_endless_hero_out");
    co_await AnimationExtensions::PlayToEnd(_animation, "UI_endless_hero_in01");
    PlayStep();
    _animation_UI->setActive(false);
    trials.endlessoldLevel = trials.endlessLevel;
    SetRowActions(true);
    co_await TweenToNow(trials.endlessLevel, slowScroll);
}

Routine UIEndlessInstance::GotoRecord() {
    reward_UI->setActive(false);
    SetRowActions(false);
    RefreshUI();
    _animation_UI->setActive(true);
    co_await AnimationExtensions::PlayToEnd(_animation, "UI_endless_hero_out");
    run(playsound());
    co_await TweenToNow(The<PlayerTrials>().endlessLevel, slowScroll);
    co_await AnimationExtensions::PlayToEnd(_animation, "UI_endless_hero_in02");
    co_await ShowProgress();
}

Routine UIEndlessInstance::playsound() {
    for (int soundcount = 0; soundcount <= The<PlayerTrials>().bestendlesslevel / 2; ++soundcount) {
        PlayStep();
        co_await seconds(0.1f);
    }
}

// The buttons

void UIEndlessInstance::OnResetClick() {
    if (The<PlayerCounters>().endlesscount < 1) return BuyInstanceCount();
    const auto reset = [this] { EndlessDungeon::Reset(WhileConnecting({this, [this] { settingUI(false); }})); };
    Ask(Translations::text("UI250023"), {this, reset});
}

void UIEndlessInstance::BuyInstanceCount() {
    const int allowance = ThePlayer().GetVIPService("EndlessLevelCount"),
              bought = The<PlayerCounters>().endlessbuycount;
    const int price = EndlessDungeon::NextResetPrice();
    const auto buy = [this, price] {
        // A new day may have brought one while the question was open.
        if (The<PlayerCounters>().endlesscount > 0) return;
        if (CUIManager::CheckPrice(CurrencyType::Gem, price))
            EndlessDungeon::BuyReset(WhileConnecting({this, &UIEndlessInstance::RefreshUI}));
    };
    if (bought >= allowance) CUIManager::ShowVIPDialog("EndlessLevelCount", "", true);
    else Ask(FillText("UI250013", {{"%gem", price}, {"%min", bought}, {"%max", allowance}}), {this, buy});
}

void UIEndlessInstance::OpenRanking() {
    if (ThePlayer().NowGuildID() == 0) return TheWindows().ShowAlertKey("UI250031");
    const auto open = [](const CJsonValue& reply) {
        if (const auto window = TheWindows().ShowWindow<UIEndlessReward>(ShowWindowParam::ePage))
            window->ReadRanking(reply);
    };
    EndlessDungeon::LoadRanking({this, open}, WhileConnecting({}));
}

// The fight

void UIEndlessInstance::PlayeFight(int levelID) {
    if (_gotocheck) OnFastClick();
    else if (!EndlessDungeon::CanJump()) gofight(levelID);
    else Ask(Translations::text("UI250038"), {this, [this, levelID] { gofight(levelID); }});
}

void UIEndlessInstance::gofight(int levelID) {
    const TableRow level = TheTables().mLevelTable.Row(levelID);
    BattleInfo::Instance()->teamGroupID = level.Get("Team", 0);
    if (std::cmp_less(ThePlayer().Stamina(), level.Get("StaminaCost", 0))) return TheWindows().ShowAlertKey("UI20017");
    const Ref<UITeam> team = TheWindows().ShowWindow<UITeam>(ShowWindowParam::ePage);
    if (!team) return;

    const auto toBattle = [levelID] {
        ThePlayer().QuestAddRecord(QuestType::StageType, BattleInfo::getLevelBattleNumber(levelID), 1);
        BattleInfo::ToFightingScene();
    };
    const auto start = [levelID, toBattle] { BattleInfo::Instance()->EnterInstance(levelID, {nullptr, toBattle}); };
    team->CloseAutoRepeat();
    team->levelID = levelID;
    team->Init(level.Get("Team", 0), level.Get("LevelCharPower", 0), {this, start}, UITeam::UIType::EnterFight,
               TeamRules::LimitsOf(levelID));
}
