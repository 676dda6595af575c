#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/ui/framework/CUIWindow.h"
#include "game/ui/framework/ShowWindowParam.h"

class Item;
class PVPOpponent;
class UIHeroIcon;
struct ArenaOpponent;

/// The arena: a ladder on which the player beats the defence teams of others to take their ranks.
///
/// There are a few fights a day, with a cool-down after each. One button serves for whatever is next: it buys new
/// fights when none is left, buys off a running cool-down, or else asks for other opponents.
class UIPVP : public CUIWindow {
public:
    enum class Btntype { refreshOpponent, resetCDtime, resetTimes };
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIPVP";

    /// The entries as the server sends them.
    void setOpponentData(const ValueList& entries);
    void setCdTime(int seconds);
    void refreshDefTeam();

    void FunctionBtn(Btntype type);
    void resetOpponent();
    /// These two ask first, and run `callBack` after the purchase.
    void resetCDtime(const Action& callBack);
    void resetCount(const Action& callBack);
    void OnBattleBtn(const ArenaOpponent& opponent);

    void onTeamBtn();
    void OnRuluBtn();
    void OnRankBtn();
    void OnLogBtn();
    void OnRewardBtn();
    void OnMissionBtn();
    void OnShopClick(int shopID);

    void Initialize() override;
    /// The fights left, the two countdowns and the button's purpose.
    void RefreshUI() override;

    ValueList Loglist;
    /// The daily reward of the player's rank.
    List<Ref<Item>> getItem;

    Ref<Button> RuluBtn, RankBtn, TeamBtn, LogBtn, ShopBtn, RewardBtn, MissionBtn, ResetBtn;
    Ref<Label> Resetlb, Times, PVPCDTime, Ranklb, Powerlb, Costlb, EndTimelb;
    Ref<SceneObject> Hint, Nobody;
    List<Ref<UIHeroIcon>> DefHeroTeam;
    List<Ref<PVPOpponent>> OpponentList;

private:
    static const Type description;

    /// In whole seconds, rounded up.
    int CooldownLeft() const;
    Btntype ButtonType() const;
    void fristTimeSetDefTeam();
    void ChooseDefenders(ShowWindowParam flags);
    void EndCooldown(const Action& callBack);
    void OpenLog();

    DateTime CDTime; ///< UTC
};
