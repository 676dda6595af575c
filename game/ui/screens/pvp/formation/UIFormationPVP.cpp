#include "game/ui/screens/pvp/formation/UIFormationPVP.h"

#include "engine/animation/Tween.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/pvp/Formation.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/model/pvp/SearchWait.h"
#include "game/net/CJsonValue.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/pvp/UIPVPLog.h"
#include "game/ui/screens/pvp/formation/FormationGiftSlot.h"
#include "game/ui/screens/pvp/formation/FormationLooks.h"
#include "game/ui/screens/pvp/formation/UIFormationGift.h"
#include "game/ui/screens/pvp/formation/UIFormationPVPHero.h"
#include "game/ui/screens/pvp/formation/UIFormationPvPHeroSelect.h"
#include "game/ui/screens/pvp/formation/UIFormationTeam.h"

DESCRIBE(FormationSearch, search_Cancel_Btn, Searching, Opponent, _enemy_Wait_Time, _enemy_Level_Text, _enemy_Name,
         _enemy_Icon, Doors, ("private"), state, startwaittime, waittime, found)
DESCRIBE(UIFormationPVP, fight_Btn, log_Btn, rule_Btn, rule_Close_Btn, rank_Btn, gift_Btn, rule_UI, search_UI,
         Rank_Icon, Rank_Name, now_Rank, heroinforlist, giftinforlist)

namespace {

constexpr ShowWindowParam formationPage = ShowWindowParam::eMask | ShowWindowParam::eBack;
constexpr std::string_view searchLoopSound = "UI_AramRank_Search", searchStartSound = "UI_AramRank_Open";

const ScreenPlug formationArenaPlug(ScreenLinks::FormationArena, [](SceneObject& window, const ValueList& log) {
    window.get<UIFormationPVP>()->SettingUI(log);
});

} // namespace

void FormationSearch::Begin(Callback<void(const CJsonValue&)> onFound) {
    found = std::move(onFound);
    state = State::searching;
    waittime = SearchWaitTime();
    startwaittime = DateTime::utcNow();
    object().setActive(true);
    search_Cancel_Btn->object().setActive(true);
    search_Cancel_Btn->onClick.set({this, &FormationSearch::Cancel});
    TheWindows().HideTopZshift();
    GameSoundManager::Instance()->PlaySoundUI(searchLoopSound, 0, true);
    GameSoundManager::Instance()->PlaySoundUI(searchStartSound);
}

void FormationSearch::update() {
    const std::int64_t elapsed = (DateTime::utcNow() - startwaittime).wholeSeconds();
    _enemy_Wait_Time->setText(
        FillText("UI20251", {{"%search", MinutesAndSeconds(elapsed)}, {"%mytime", MinutesAndSeconds(waittime)}}));
    if (state == State::searching && elapsed >= waittime / 2) enterFight();
}

void FormationSearch::enterFight() {
    state = State::entering;
    search_Cancel_Btn->object().setActive(false);
    ThePlayer().FormationPVPInfor->FindOpponent({this, &FormationSearch::ShowOpponent}, {this, &FormationSearch::End});
}

void FormationSearch::ShowOpponent(const CJsonValue& opponent) {
    state = State::found;
    GameSoundManager::Instance()->StopUI(searchLoopSound);
    Searching->setActive(false);
    Opponent->setActive(true);
    for (const Ref<Tween>& door : Doors) door->restart();
    HeroViews::ShowHead(*_enemy_Icon, opponent.Get<int>("Icon"));
    _enemy_Level_Text->setText(FillText("UI20250", {{"%level", opponent.Get<int>("Level")}}));
    _enemy_Name->setText(opponent.Get("Name", ""));
    run(HandOver(opponent));
}

Routine FormationSearch::HandOver(CJsonValue opponent) {
    constexpr float opponentShownSeconds = 1.4f;
    co_await seconds(opponentShownSeconds);
    found(opponent);
}

void FormationSearch::Cancel() {
    if (state == State::searching) End();
}

void FormationSearch::End() {
    state = State::idle;
    object().setActive(false);
    TheWindows().ShowTopZshift();
}

void FormationSearch::whenDisabled() {
    if (const Ref<GameSoundManager> sounds = GameSoundManager::Instance())
        for (const std::string_view sound : {searchLoopSound, searchStartSound}) sounds->StopUI(sound);
}

void UIFormationPVP::Initialize() {
    const FormationPVPManager& standing = *ThePlayer().FormationPVPInfor;
    Rank_Icon->setSprite(FormationLooks::GroupBadge(standing.Group));
    Rank_Name->setText(FormationLooks::GroupName(standing.Group));
    now_Rank->setText(concat(standing.Score));
    setHeroInfor();
    for (int i = 0; i < heroinforlist.size(); ++i)
        heroinforlist[i]->object().get<Button>()->onClick += {this, [this, i] { ChoiceHero(i + 1); }};
    for (int i = 0; i < giftinforlist.size(); ++i) giftinforlist[i]->SettingUI(i);
    BindMenu();
}

void UIFormationPVP::BindMenu() {
    fight_Btn->onClick += {this, &UIFormationPVP::StartSearch};
    rule_Btn->onClick += {this, [this] { rule_UI->setActive(true); }};
    rule_Close_Btn->onClick += {this, [this] { rule_UI->setActive(false); }};
    rank_Btn->onClick += {this, [] { CUIManager::ShowWindowByType(UIWindowType::Ranking); }};
    gift_Btn->onClick += {this, [] { TheWindows().ShowWindow<UIFormationGift>(formationPage); }};
}

void UIFormationPVP::SettingUI(const ValueList& log) {
    const auto openLog = [log] {
        if (const auto window = TheWindows().ShowWindow<UIPVPLog>(ShowWindowParam::eMask))
            window->Init(log, Translations::text("UI20237"));
    };
    log_Btn->onClick.set({this, openLog});
}

bool UIFormationPVP::OnUndo() {
    if (search_UI->IsRunning()) search_UI->Cancel();
    else if (rule_UI->isActive()) rule_UI->setActive(false);
    else OnClose();
    return true;
}

void UIFormationPVP::setHeroInfor() {
    for (int i = 0; i < heroinforlist.size(); ++i)
        heroinforlist[i]->Setting(ThePlayer().FormationPVPInfor->GetFormation(i + 1));
}

void UIFormationPVP::ChoiceHero(int number) {
    if (const auto editor = TheWindows().ShowWindow<UIFormationTeam>(formationPage))
        editor->Init(number, {this, &UIFormationPVP::setHeroInfor});
}

void UIFormationPVP::StartSearch() {
    if (ThePlayer().FormationPVPInfor->CheckListError()) Alert(Translations::text("UI310056"));
    else search_UI->Begin({this, &UIFormationPVP::OpenDraft});
}

void UIFormationPVP::OpenDraft(const CJsonValue& opponent) {
    Hide();
    if (const auto draft = TheWindows().ShowWindow<UIFormationPvPHeroSelect>(ShowWindowParam::eMask))
        draft->Init(opponent);
}
