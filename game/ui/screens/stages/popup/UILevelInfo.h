#pragma once
#include "game/data/BattleType.h"
#include "game/data/TeamTypes.h"
#include "game/model/battle/StageRequests.h"
#include "game/ui/framework/CUIWindow.h"

class HeadIcon;
class NewGuideButton;
class UIBattleTip;

/// The pop-up between choosing a level and fighting it: who waits there, what drops, what it costs and how often it may
/// still be played today.
///
/// Its opener calls `setLevelInfo` once. Ready checks the bag, the stamina and the plays in turn; what is short is
/// offered for sale, and bought plays press Ready again. Then the player picks a team, and the battle begins.
class UILevelInfo : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/UILevelInfo";

    void Initialize() override;
    bool OnUndo() override;
    void OnDestroy() override;
    /// A new day has brought back the plays.
    void RefreshUI() override { RefreshPlayTimes(); }

    /// `Raids` allows sweeps.
    void setLevelInfo(int levelID, bool Raids);
    void OnRadyBtn();

    // Plays and prices (UILevelInfoPlays.cpp)

    void RefreshPlayTimes();
    void RefreshRaidsTricket();
    /// Only the plays of elite levels, caves and festivals are for sale. `buyBtn`: the Buy button has asked.
    void buyTimes_(bool buyBtn, const Action& onFinsh);
    static void buyStamina_(int stamina, const Action& onFinish);

    // Sweeps (UILevelInfoSweeps.cpp)

    /// Checks stars, bag, plays and stamina, and pays with tickets, or else offers to pay with gems.
    void Raids(int Count);
    void Raid(int Count, StageRequests::Payment payment);
    /// An expedition's sweep takes tickets and a team that is strong enough, which then has to rest.
    void OnRaidExpedition();
    void raidExpedition();

    int LevelID = 0, stageID = 0;
    Game::BattleType BattleType = Game::BattleType::Normal;
    int ticket_cost = 0;    ///< for each sweep
    int HeroLevelPower = 0; ///< what is asked of each hero
    /// The plays that are left and used today, and the sweeps that the many-times button offers.
    int canusetimes = 0, usetimes = 0, raidstimes = 0;
    /// Runs when the player has gone back.
    Action CallBack;
    /// Runs when the pop-up has gone after an expedition's sweep.
    Action RaidsExpeditionCallBack;

    Ref<Button> ReadyBtn, RaidsBtn, Raids10Btn, BuyTimesBtn, raidsExpeditionBtn, rank_star;
    Ref<Label> LevelTitle, LevelContent, level_name_label, StmainaCost, DailyTimes, Power, HeroPower, recommendlb,
        rank_star_label;
    Ref<Label> RaidsTicket, TicketCostLabel, raidsCurrencylb, raidsTicketCostLabel;
    List<Ref<Sprite>> RankStar;
    Ref<GridLayout> Headslot, Itemslot, itemSlotGrid, recommendHerop;
    Ref<SceneObject> starSlot, EliteFrame, firstReward, firstRewardSFX, contentg, recommendHero, onlyUseGemLabel;
    Ref<SceneObject> SweepGroup, TimesGroup;
    Ref<NewGuideButton> ReadyButton;

private:
    static const Type description;

    int LevelValue(std::string_view column) const;
    bool CheckBag() const;
    void OpenTeam(TeamPurpose purpose, const Action& onStart);
    void StartBattle();

    // What it shows of the level (UILevelInfoContent.cpp)
    void setEnemyicon();
    void OpenEnemyTip(const Ref<HeadIcon>& head, int slot);
    void CloseEnemyTip(const Ref<HeadIcon>& head);
    void setItemicon();
    void setPower();
    void setLevelContent();
    void AddRecommendedHero(int heroID);
    void ShowFirstReward(int rewardID);

    void CountPlays();
    void ShowSweepCaptions();
    static int SweepTickets();
    int GemPrice(int count) const;
    void OfferSweepForGems(int count);
    void OnRaids10Btn();

    /// The enemy's tip that is open, and the head that is held for it.
    Ref<UIBattleTip> window;
    Ref<HeadIcon> headBtn;
};
