#include "game/ui/screens/pvp/OpponentSearch.h"

#include "engine/animation/Tween.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/pvp/SearchWait.h"
#include "game/net/CJsonValue.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/HeroViews.h"

DESCRIBE(OpponentSearch, search_Cancel_Btn, Searching, Opponent, _enemy_Wait_Time, _enemy_Level_Text, _enemy_Name,
         _enemy_Icon, Doors, ("private"), state, startwaittime, waittime, request, found)

namespace {

constexpr std::string_view searchLoopSound = "UI_AramRank_Search", searchStartSound = "UI_AramRank_Open";

} // namespace

void OpponentSearch::Begin(Request ask, Found onFound) {
    request = std::move(ask);
    found = std::move(onFound);
    state = State::searching;
    waittime = SearchWaitTime();
    startwaittime = ServerClock::ServerUtcTime();
    object().setActive(true);
    search_Cancel_Btn->object().setActive(true);
    search_Cancel_Btn->onClick.set({this, &OpponentSearch::Cancel});
    TheWindows().HideTopZshift();
    GameSoundManager::Instance()->PlaySoundUI(searchLoopSound, 0, true);
    GameSoundManager::Instance()->PlaySoundUI(searchStartSound);
}

void OpponentSearch::update() {
    const std::int64_t elapsed = (ServerClock::ServerUtcTime() - startwaittime).wholeSeconds();
    _enemy_Wait_Time->setText(
        FillText("UI20251", {{"%search", MinutesAndSeconds(elapsed)}, {"%mytime", MinutesAndSeconds(waittime)}}));
    if (state == State::searching && elapsed >= waittime / 2) enterFight();
}

void OpponentSearch::enterFight() {
    state = State::entering;
    search_Cancel_Btn->object().setActive(false);
    request({this, &OpponentSearch::ShowOpponent}, {this, &OpponentSearch::End});
}

void OpponentSearch::ShowOpponent(const CJsonValue& opponent) {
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

Routine OpponentSearch::HandOver(CJsonValue opponent) {
    constexpr float opponentShownSeconds = 1.4f;
    co_await seconds(opponentShownSeconds);
    found(opponent);
}

void OpponentSearch::Cancel() {
    if (state == State::searching) End();
}

void OpponentSearch::End() {
    state = State::idle;
    object().setActive(false);
    TheWindows().ShowTopZshift();
}

void OpponentSearch::whenDisabled() { Hush(); }

void OpponentSearch::Hush() const {
    if (const Ref<GameSoundManager> sounds = GameSoundManager::Instance())
        for (const std::string_view sound : {searchLoopSound, searchStartSound}) sounds->StopUI(sound);
}
