#include "game/ui/screens/pvp/arena/PVPOpponent.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/PlayerProfile.h"
#include "game/rules/ArenaRules.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/team/UITeam.h"

DESCRIBE(PVPOpponent, Icon, Namelb, Ranklb, Powerlb, rewaedlb, IconList, reward, Hint, StartBtn, InfoBtn)
DESCRIBE(PVPOpponentInfo, Icon, Rank, Name, PVPRank, WinCount, TeamPower, GuildName, Team, defTeamP, RevengeBtn,
         ("private"), logtime, CDTime, resetCDtime, resetCount, m_opponent)

void ChooseArenaAttackers(const ArenaOpponent& opponent, const std::string& revengeTime) {
    const auto start = [opponent, revengeTime] {
        BattleInfo& session = *BattleInfo::Instance();
        session.LevelPower = opponent.power;
        session.PVPOpponentTeam.clear();
        session.OpponentID = opponent.opponentID;
        session._enemyName = opponent.name;
        session.RevengeTime = revengeTime;
        session.EnterPVP();
    };
    TheWindows().HideLastWindow(UITeam::Path);
    const Ref<UITeam> team = TheWindows().ShowWindow<UITeam>(ShowWindowParam::ePage);
    if (!team) return TheWindows().ShowLastWindow();
    team->levelID = Arena::levelID;
    team->Init(Game::UseTeamIndex::AtkPVP, 0, {nullptr, start}, UITeam::UIType::Arena);
}

void ShowArenaTeam(const List<Ref<UIHeroIcon>>& icons, const List<Ref<Hero>>& heroes) {
    for (int i = 0; i < icons.size(); ++i) icons[i]->Init(heroes.valueOr(i), {}, UIHeroIcon::Type::eNormal);
}

void PVPOpponent::Init(const ArenaOpponent& opponent, const Action& start) {
    Icon->Init(opponent.iconName);
    Namelb->setText(opponent.name);
    Ranklb->setText(opponent.pvpRank);
    Powerlb->setText(concat(opponent.power));
    ShowArenaTeam(IconList, opponent.team);
    // Levels and stars are for the window of details.
    for (const Ref<UIHeroIcon>& icon : IconList)
        for (const Ref<Widget>& part : List<Ref<Widget>>{icon->m_LV, icon->m_LVB, icon->m_Star})
            part->object().setActive(false);

    const int coins = getRewardGem(parseInt(opponent.pvpRank).value_or(INT_MAX));
    reward->setActive(coins != 0);
    rewaedlb->setText(concat("x", coins));
    StartBtn->onClick.set(start);
    InfoBtn->onClick.set({this, [opponent] {
                              if (const auto window = TheWindows().ShowWindow<PVPOpponentInfo>(ShowWindowParam::eMask))
                                  window->Init(opponent, false);
                          }});
}

int PVPOpponent::getRewardGem(int oppRank) {
    return ArenaRules::BestRankCoins(TheTables(), oppRank, The<PlayerProfile>().PVPHighestRank());
}

void PVPOpponentInfo::Init(const ArenaOpponent& opponent, bool IsRevenge) {
    constexpr Vec3 topIcon{0, -80, 0}, centre{0, -115, 0};
    m_opponent = opponent;
    Icon->Init(opponent.iconName);
    Rank->setText(opponent.rank);
    Name->setText(opponent.name);
    PVPRank->setText(opponent.pvpRank);
    WinCount->setText(opponent.winCount);
    GuildName->setText(opponent.guildName);
    TeamPower->setText(concat(opponent.power));
    ShowArenaTeam(Team, opponent.team);
    defTeamP->setLocalPosition(IsRevenge ? topIcon : centre);
    RevengeBtn->object().setActive(IsRevenge);
    RevengeBtn->onClick.set({this, &PVPOpponentInfo::onGoRevenge});
}

void PVPOpponentInfo::onGoRevenge() {
    const Action endWait{this, [this] { CDTime = ServerClock::ServerUtcTime(); }};
    if (Arena::FightsLeft() < 1) resetCount.callIfSet(endWait);
    else if (CDTime > ServerClock::ServerUtcTime()) resetCDtime.callIfSet(endWait);
    else ChooseArenaAttackers(m_opponent, logtime);
}
