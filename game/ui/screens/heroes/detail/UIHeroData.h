#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/model/heroes/GrowthTypes.h"
#include "game/ui/framework/CUIWindow.h"

class CUIHint;
class Hero;
class UIEquipment;
class UIHeroDataCard;
class UIHeroDataDetail;
class UIHeroDataFetter;
class UIHeroDataGem;
class UIHeroDataSkill;
class UIHeroDataTalent;

/// One hero in full, and all the ways to raise it. On the left are its card, parts, experience and stars; on the right
/// one of five pages. The page of ranks is part of the template, and the others exist only while they are shown.
///
/// Skill levels, talents and bond levels are cheap and come in runs, so they show at once and are *reported* later, in
/// one request for each kind. Skill levels wait for seconds at most, since their points only come back once they are
/// paid. The coins of all stay in the wallet until then: every price in this window goes through `CanPay`, and
/// `ReportChanges` comes before anything else that might spend them, and before the window goes in any way.
class UIHeroData : public CUIWindow {
public:
    enum class SkillPointState { Normal, NotShow, Full, Demo };
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroData";

    /// Opens it for another player's hero, which can only be looked at.
    static void ShowStranger(const Ref<Hero>& hero);

    /// `rank` shows the hero's place in the ranking. A `demo` is only looked at, and need not be the player's.
    /// `noPlayerPower` leaves the player's bonus out of the power. `onFinished` runs when the window closes.
    void Init(const Ref<Hero>& hero, const Action& onFinished, bool rank, bool demo, bool noPlayerPower);
    void Initialize() override;
    void RefreshUI() override { Refresh(); }

    // The hero (UIHeroData.cpp)
    void SetHero(const Ref<Hero>& hero);
    /// Unless it is the `first` time, the hero's power is worked out anew.
    void Refresh(bool first = false);
    void RefreshEquips();
    void ShowPreHero();
    void ShowNextHero();
    /// Opens the wardrobe. The card follows it when this window is shown again.
    void ShowFullCard();
    void OnLeaderBord();

    // Pages (UIHeroDataPages.cpp)
    void ShowGemUI();
    virtual void ShowSkill();
    void ShowDetail();
    virtual void ShowTalent();
    void ShowFetterUI();
    void HidePages();
    void ResetPageButtonSprite();
    std::string AbilityText() const;

    // Stars (UIHeroDataStars.cpp)
    void RefreshStarUpButton();
    void ShowSoulTip();
    void CloseSoulTip();

    // What waits to be reported (UIHeroDataChanges.cpp). Skills have an index from 0, and a slot from 1.
    int UsedSkillPoint() const;
    int UsedSkillPointBySlot(int slot) const { return SkillLevelUp.valueOr(slot); }
    /// With the levels that wait.
    int SkillLevel(int index) const;
    /// The coins for its next level; 0 when there is none.
    int SkillCost(int index) const;
    bool IsSkillLevelUp(int index, bool onlyCheckLevel) const;
    virtual void AddSkillLevel(int index, int levels);
    /// Takes over the points that have come back or been bought.
    void _UpdateSkillPoint();
    int SkillPointCountDown() const;

    int GetTalentValue(int slot) const;
    void OnTalentChange(int slot, int talentValue);

    /// The coins of all that waits.
    int CoinCost() const;
    bool CanPay(std::int64_t coins) const;
    /// The same; if not, the player is led to more coins.
    bool CheckCoins(std::int64_t coins);

    /// Sends all that waits. `then` runs when the server has taken it, or at once when there is nothing.
    void ReportChanges(const Action& then = {});
    /// The same for a step that leads away from the hero. It is dropped during a star-up or a rank-up.
    void LeaveFor(const Action& step);
    /// Nothing happens, and `onFinished` doesn't run, when no skill level waits or is on its way.
    void SendSkillUp(const Action& onFinished);
    void SendFetterLevelUp();
    void SendTalentValue();

    Ref<Hero> m_Hero;
    bool m_bDemo = false;
    int SkillPoint = 0; ///< with those that the waiting levels will take
    SkillPointState SPState = SkillPointState::Normal;
    int UsedTalentCost = 0;

    Ref<UIHeroDataCard> HeroCardUI;
    Ref<UIHeroDataGem> GemUI;
    Ref<Button> LeftButton, RightButton, RankButton, UseItemButton, SoulButton, StarUpButton;
    Ref<Button> AttrButton, SkillButton, EquipButton, TalentButton, FetterButton;
    Ref<CUIHint> EXPHint, EquipHint, SkillHint, TalentHint, FetterHint;
    List<Ref<UIEquipment>> EquipIcon;
    List<Ref<CUIHint>> EquipmentHint;
    Ref<Sprite> m_HeroExpBar, SoulBar, UniversalSoulItemSprite;
    Ref<Label> m_HeroExp, SoulAmount, SoulMoneyLabel, UniversalSoulItemLabel;
    Ref<SceneObject> StarUpButtonSFX, StarUpIconSFX, SoulMoney, RankParent;
    Ref<Panel> Skinpa, UISoulTip;

protected:
    virtual void InitGemPage();
    /// Fills the open page for another hero.
    virtual void RefillPage();
    virtual void StylePartDot(Sprite& dot) const;
    virtual void ShowSkillPoints();
    void FillDetailPage();

private:
    /// Skill levels that are on their way to the server.
    struct SkillReport final : Object {
        Event<void()> onTaken;
    };
    static const Type description;

    void update() override;
    void whenPaused(bool paused) override {
        if (paused) ReportChanges();
    }
    void whenQuitting() override { ReportAtOnce(); }

    void BindHeroButtons();
    void ShowRankingBadge();
    void RefreshHints();
    void RefreshExpHint();
    void RefreshEquip(int index);
    void Browse(const Ref<Hero>& other);
    void OpenExpWindow();
    void EndVisit(const Action& onFinished);

    void BindTabs();
    void ShowFirstPage();
    /// For a hero of whom little is known: its story alone, without the other pages.
    void ShowOutline();
    void TurnTo(const Ref<Button>& tab);
    template<class Page> Ref<Page> AddPage(std::string_view name);
    void RefreshPage();

    void RefreshUniversalSouls();
    void OnStarUp();
    void StarUp();
    Ref<SceneObject> AddStarEffect();
    void EndStarUp(int oldStar, const Ref<SceneObject>& effect);

    void ShowWaitingPower();
    void OnSkillsTaken();
    TalentChanges TakeTalentChanges();
    void ReportAtOnce();
    bool IsOpen() const { return !Closing() && isRunning(); }

    Ref<UIHeroDataSkill> SkillUI;
    Ref<UIHeroDataTalent> TalentUI;
    Ref<UIHeroDataDetail> DetailUI;
    Ref<UIHeroDataFetter> FetterUI;
    bool m_bRank = false;

    Dictionary<int, int> SkillLevelUp; ///< the levels that wait, by slot
    int UsedSkillCost = 0;
    double m_lastRaise = 0; ///< by the real clock
    Ref<SkillReport> m_skillReport;
    TalentChanges talentDataCache;
};
