#include "game/ui/screens/pvp/formation/UIFormationPvPHeroSelect.h"

#include "engine/animation/Tween.h"
#include "engine/input/Input.h"
#include "engine/widgets/Widgets.h"
#include "game/audio/GameSoundManager.h"
#include "game/data/CommonData.h"
#include "game/data/TeamTypes.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroGroupList.h"
#include "game/model/player/Player.h"
#include "game/model/pvp/Formation.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/net/CJsonValue.h"
#include "game/rules/FormationRules.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/screens/pvp/formation/FormationDraftSide.h"

DESCRIBE(UIFormationPvPHeroSelect, Mine, Theirs, OKBtn, Advice, VS_SFX, ("private"), opponentBegins, Step, waitEnd)

namespace {

List<Ref<Formation>> OwnFormations() {
    List<Ref<Formation>> formations;
    for (int number = 1; number <= FormationRules::formationCount; ++number)
        formations.add(ThePlayer().FormationPVPInfor->GetFormation(number));
    return formations;
}

List<Ref<Formation>> FormationsOf(const CJsonValue& opponent) {
    BattleInfo::Instance()->SetPvPOtherAttr(opponent.Get<ValueMap>("OthreAttr"));
    List<Ref<Formation>> formations;
    for (const CJsonValue& entry : opponent.Entries("Team"))
        if (const auto formation = make<Formation>(entry);
            formation->mainHero && formations.size() < FormationRules::formationCount)
            formations.add(formation);
    return formations;
}

bool IsSkipKeyPressed() { return Input::wasPressed(Key::l) && TheTables().IsVersionEnable(VersionControl::DebugInfo); }

} // namespace

void UIFormationPvPHeroSelect::Init(const CJsonValue& opponent) {
    BattleInfo& session = *BattleInfo::Instance();
    session._enemyName = opponent.Get("Name", "");
    session._guildName = opponent.Get("GuildName", "");
    if (session._guildName.empty()) session._guildName = Translations::text("UI20722");
    Mine->Init(ThePlayer().Username(), ThePlayer().GuildInformation->GuildInfor->guildname, OwnFormations());
    Theirs->Init(session._enemyName, session._guildName, FormationsOf(opponent));

    for (int i = 0; i < Mine->Choices.size(); ++i)
        Mine->Choices[i]->HeroIcon->button->onClick += {this, [this, i] { onMyHeroClick(i); }};
    OKBtn->onClick += {this, &UIFormationPvPHeroSelect::FinishTurn};
    opponentBegins = Random::shared().range(0, 2) == 1;
    BeginNextTurn();
}

FormationDraftSide& UIFormationPvPHeroSelect::ActiveSide() const { return IsMe() ? *Mine : *Theirs; }

void UIFormationPvPHeroSelect::BeginNextTurn() {
    ++Step;
    OKBtn->object().setActive(false);
    if (IsOver()) {
        run(goFight());
        return;
    }
    waitEnd = ServerClock::UtcTimeIn(turnSeconds);
    ActiveSide().BeginTurn(Step == 1 || Step == turnCount ? 1 : 2);
    if (!IsMe()) run(ChooseForOpponent(Step));
}

void UIFormationPvPHeroSelect::update() {
    if (Step == 0 || IsOver()) return;
    const std::int64_t secondsLeft = std::max<std::int64_t>((waitEnd - ServerClock::ServerUtcTime()).wholeSeconds(), 0);
    ActiveSide().Waitlb->setText(concat(secondsLeft));
    if (secondsLeft == 0 || IsSkipKeyPressed()) FinishTurn();
}

void UIFormationPvPHeroSelect::onMyHeroClick(int formation) {
    if (!IsMe()) return;
    Mine->Toggle(formation);
    OKBtn->object().setActive(!Mine->CanPlace());
}

Routine UIFormationPvPHeroSelect::ChooseForOpponent(int turn) {
    while (Theirs->CanPlace()) {
        co_await seconds(static_cast<float>(OpponentsPauseSeconds()));
        if (Step != turn) co_return;
        const List<int> free = Theirs->FreeFormations();
        Theirs->Toggle(Random::shared().pick(free));
    }
    FinishTurn();
}

int UIFormationPvPHeroSelect::OpponentsPauseSeconds() const {
    struct Pause {
        int shortest, longest;
    };
    // By the formations that it has placed so far
    constexpr Pause whenFirst[] = {{3, 9}, {3, 7}, {2, 5}}, whenSecond[] = {{3, 9}, {1, 7}, {1, 2}};
    const Pause pause = (opponentBegins ? whenFirst : whenSecond)[Theirs->PlacedCount()];
    return Random::shared().range(pause.shortest, pause.longest + 1);
}

void UIFormationPvPHeroSelect::FinishTurn() {
    FormationDraftSide& side = ActiveSide();
    while (side.CanPlace()) side.Toggle(side.FreeFormations().front());
    side.EndTurn();
    BeginNextTurn();
}

Routine UIFormationPvPHeroSelect::goFight() {
    constexpr float lineupSeconds = 1, slideSeconds = 0.6f, versusSeconds = 1.4f;
    for (const Ref<FormationDraftSide>& side : {Mine, Theirs}) {
        side->Mask->setActive(false);
        side->Offer->setActive(false);
    }
    co_await seconds(lineupSeconds);
    Mine->Slide->restart();
    Theirs->Slide->restart();
    Advice->setActive(false);
    VS_SFX->setActive(true);
    co_await seconds(slideSeconds);
    GameSoundManager::Instance()->PlaySoundUI("UI_PVPOpen");
    co_await seconds(versusSeconds);
    EnterBattle();
}

void UIFormationPvPHeroSelect::EnterBattle() {
    BattleInfo& session = *BattleInfo::Instance();
    session.eAllHero = Theirs->Lineup();
    session.PVPOpponentTeam.clear();
    for (const Ref<Formation>& formation : session.eAllHero) session.PVPOpponentTeam.add(formation->MakeFighter());

    const auto team = make<HeroGroup>(Game::UseTeamIndex::FormationPVP);
    List<int> numbers;
    for (const Ref<Formation>& formation : Mine->Lineup()) {
        const int slot = numbers.size();
        team->m_Group[slot] = {formation->mainHero->m_iHeroID};
        numbers.add(Mine->Order()[slot] + 1);
    }
    ThePlayer().FormationPVPInfor->SwitchHeroInfoList(numbers);
    ThePlayer().HeroTeam->m_GroupList[team->m_iIndex] = team;
    session.teamGroupID = team->m_iIndex;
    session.EnterFormationPVP();
}
