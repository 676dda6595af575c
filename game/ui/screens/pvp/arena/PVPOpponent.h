#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/model/pvp/Arena.h"
#include "game/ui/screens/pvp/UIPVPLog.h"

class UIHeroIcon;

/// An opponent's card in the arena.
class PVPOpponent : public Component {
public:
    void Init(const ArenaOpponent& opponent, const Action& start);
    /// The arena coins that the player would earn by taking that rank.
    static int getRewardGem(int oppRank);

    Ref<HeadIcon> Icon;
    Ref<Label> Namelb, Ranklb, Powerlb, rewaedlb;
    List<Ref<UIHeroIcon>> IconList;
    Ref<SceneObject> reward, Hint;
    Ref<Button> StartBtn, InfoBtn;

private:
    static const Type description;
};

/// All that is known about an opponent. Opened from the log, it also leads to the revenge.
class PVPOpponentInfo : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/PVPOpponentInfo";

    void Init(const ArenaOpponent& opponent, bool IsRevenge);
    void onGoRevenge();

    // For a revenge: the time of the defeat as the log has it, the end of the cool-down in UTC, and the purchases
    std::string logtime;
    DateTime CDTime;
    UIPVPLog::Purchase resetCDtime, resetCount;

    Ref<HeadIcon> Icon;
    Ref<Label> Rank, Name, PVPRank, WinCount, TeamPower, GuildName;
    List<Ref<UIHeroIcon>> Team;
    Ref<SceneObject> defTeamP;
    Ref<Button> RevengeBtn;

private:
    static const Type description;

    ArenaOpponent m_opponent;
};

/// Hides the top window for the formation screen, whose start button begins the fight. `revengeTime` is empty for an
/// ordinary one.
void ChooseArenaAttackers(const ArenaOpponent& opponent, const std::string& revengeTime);
/// An icon for each hero; those that are left over are hidden.
void ShowArenaTeam(const List<Ref<UIHeroIcon>>& icons, const List<Ref<Hero>>& heroes);
