#include "game/ui/screens/heroes/detail/UIHeroData.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/HeroRequests.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerRankings.h"
#include "game/model/player/growth/PlayerHeroHints.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/cards/UIHeroDataCard.h"
#include "game/ui/screens/heroes/exp/UIHeroEXP.h"
#include "game/ui/screens/heroes/rank/UIHeroDataGem.h"
#include "game/ui/screens/heroes/sources/UIHeroSoulItemApproach.h"
#include "game/ui/screens/inventory/UIEquipment.h"
#include "game/ui/screens/inventory/bag/UIBackpackSetting.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIHeroData, HeroCardUI, GemUI, LeftButton, RightButton, RankButton, UseItemButton, SoulButton, StarUpButton,
         AttrButton, SkillButton, EquipButton, TalentButton, FetterButton, EXPHint, EquipHint, SkillHint, TalentHint,
         FetterHint, EquipIcon, EquipmentHint, m_HeroExpBar, SoulBar, UniversalSoulItemSprite, m_HeroExp, SoulAmount,
         SoulMoneyLabel, UniversalSoulItemLabel, StarUpButtonSFX, StarUpIconSFX, SoulMoney, RankParent, Skinpa,
         UISoulTip, ("private"), m_Hero, m_bDemo, SkillPoint, SPState, UsedTalentCost, SkillUI, TalentUI, DetailUI,
         FetterUI, m_bRank, SkillLevelUp, UsedSkillCost, m_lastRaise, m_skillReport, talentDataCache)

void UIHeroData::ShowStranger(const Ref<Hero>& hero) {
    if (const auto details =
            TheWindows().ShowWindow<UIHeroData>(ShowWindowParam::eMask | ShowWindowParam::eHas3DObject))
        details->Init(hero, {}, false, true, true);
}

void UIHeroData::Initialize() {
    BindTabs();
    RankButton->onClick +=
        {this, [this] { The<PlayerRankings>().GetRanking(1, true, true, {this, &UIHeroData::OnLeaderBord}); }};
    onShow += {this, &UIHeroData::RefreshUI};
    onHide += {this, [this] { ReportChanges(); }};
    onDestroy += {this, [this] { ReportChanges(); }};
    onClose += {this, [this] {
                    const Action refreshParent{nullptr, [parent = m_Parent] {
                                                   if (parent) parent->RefreshUI();
                                               }};
                    ReportChanges(UsedSkillPoint() > 0 ? refreshParent : Action());
                }};
}

void UIHeroData::Init(const Ref<Hero>& hero, const Action& onFinished, bool rank, bool demo, bool noPlayerPower) {
    m_Hero = hero;
    m_bRank = rank;
    m_bDemo = demo;
    Skinpa->setDepth(Depth + 2);
    UISoulTip->setDepth(Depth + 3);
    if (demo) FetterButton->object().setActive(false);

    InitGemPage();
    const Action toSkins{this, &UIHeroData::ShowFullCard};
    HeroCardUI->Init(Depth + 1, toSkins, toSkins, demo, noPlayerPower);
    BindHeroButtons();
    if (HeroViews::IsOutline(*hero)) ShowOutline();
    else ShowFirstPage();
    SetHero(hero);
    onClose += {this, [this, onFinished] { EndVisit(onFinished); }};
}

void UIHeroData::BindHeroButtons() {
    const Action showSouls{
        this, [this] { UIHeroSoulItemApproach::Open(m_Hero->StarUpCost(), m_Hero->m_HeroData.m_iSoulItemID); }};
    SoulButton->onClick += {this, [this, showSouls] { LeaveFor(showSouls); }};
    UseItemButton->onClick += {this, [this] { LeaveFor({this, &UIHeroData::OpenExpWindow}); }};
    UseItemButton->object().get<NewGuideButton>()->EnableButton(!m_bDemo);
    StarUpButton->onClick += {this, &UIHeroData::OnStarUp};
    LeftButton->onClick += {this, &UIHeroData::ShowPreHero};
    RightButton->onClick += {this, &UIHeroData::ShowNextHero};

    const Ref<Button> universalSouls = UniversalSoulItemSprite->object().get<Button>();
    universalSouls->onPress += {this, &UIHeroData::ShowSoulTip};
    universalSouls->onRelease += {this, &UIHeroData::CloseSoulTip};
}

void UIHeroData::EndVisit(const Action& onFinished) {
    // These are large, and the town has no use for them. They are parsed again when they are next read.
    CommonData& tables = TheTables();
    tables.mSkillTable.Clear();
    tables.mSkillCostTable.Clear();
    tables.mEffectTable.Clear();
    tables.mEffectValueTable.Clear();
    tables.mSkillToEffectTable.Clear();
    TheWindows().UpdateHintUI(HintType::eHero);
    onFinished.callIfSet();
}

void UIHeroData::SetHero(const Ref<Hero>& hero) {
    m_Hero = hero;
    ShowRankingBadge();
    RefillPage();
    Refresh(true);
}

void UIHeroData::ShowRankingBadge() {
    constexpr std::string_view badgePath = "UILocal/Prefabs/Hero/Rank";
    constexpr int lastMedal = 3, firstUncounted = 99;
    RankParent->destroyChildren();
    // The player's places are all that is known.
    if (!m_bRank || m_bDemo) return;
    const int place = The<PlayerRankings>().HeroRanking.valueOr(m_Hero->m_iHeroID);
    const bool hasMedal = place >= 1 && place <= lastMedal;
    const Ref<SceneObject> badge = instantiate(concat(badgePath, hasMedal ? concat(place) : ""), RankParent);
    if (hasMedal) return;

    badge->find("NoRank")->setActive(place == 0);
    badge->find("TH")->setActive(place != 0);
    badge->find("Rank")->setActive(place != 0);
    const std::string number = place < firstUncounted ? concat(place) : Translations::text("UI360011");
    badge->find("Rank")->get<Label>()->setText(Translations::text("UI360010") + number);
}

void UIHeroData::Refresh(bool first) {
    Player& player = ThePlayer();
    if (m_Hero && !m_bDemo) m_Hero = player.GetHeroByID(m_Hero->m_iHeroID);
    if (!m_Hero) return;
    if (!first) m_Hero->RefreshPower();

    // From elsewhere than the hero list there is nobody to browse to.
    for (const Ref<Button>& arrow : {LeftButton, RightButton})
        arrow->object().setActive(The<PlayerHeroes>().GetNextHero(m_Hero) != nullptr);
    HeroCardUI->Refresh(*m_Hero);
    if (UsedSkillPoint() > 0) ShowWaitingPower();
    HeroViews::ShowExperience(*m_HeroExpBar, *m_HeroExp, m_Hero->m_iEXP, HeroViews::ExpToNextLevel(m_Hero->m_iLevel));
    RefreshUniversalSouls();
    RefreshStarUpButton();
    RefreshEquips();
    RefreshHints();
    RefreshPage();

    if (!m_bDemo) player.QuestHeroPower(*m_Hero);
}

void UIHeroData::RefreshHints() {
    PlayerHeroHints& heroHints = The<PlayerHeroHints>();
    RefreshExpHint();
    EquipHint->SetActiveType(!m_bDemo && HeroRequests::HasRankUpItems(*m_Hero));
    TalentHint->SetActiveType(!m_bDemo && heroHints.IsTalentHint(*m_Hero));
    FetterHint->SetActiveType(!m_bDemo && heroHints.IsFetterHint(*m_Hero));
    SkillHint->onRefresh = {this, [this] {
                                SkillHint->SetActiveType(!m_bDemo && !m_Hero->IsSkillFull() &&
                                                         The<PlayerResources>().IsSkillPointFull(-UsedSkillPoint()));
                            }};
    SkillHint->Register(UpdateHintType::eSkillPoint);
    SkillHint->Refresh();
}

void UIHeroData::RefreshExpHint() {
    if (IsOpen()) EXPHint->SetActiveType(!m_bDemo && The<PlayerHeroHints>().IsHeroEXPHint(m_Hero->m_iHeroID));
}

void UIHeroData::RefreshEquips() {
    for (int index = 0; index < EquipIcon.size(); ++index) RefreshEquip(index);
}

void UIHeroData::RefreshEquip(int index) {
    const Ref<CUIHint>& hint = EquipmentHint[index];
    const bool canImprove = !m_bDemo && The<PlayerHeroHints>().IsHeroEquipHint(m_Hero->m_iHeroID, index);
    hint->SetActiveType(canImprove);
    const Ref<Item> piece = m_Hero->m_listParts[index]->GetItem();
    if (canImprove) {
        const Ref<Sprite> dot = hint->object().find("UI_redpoint/red_point")->get<Sprite>();
        StylePartDot(*dot);
        // A piece that waits in the bag has nothing to do with the forge.
        if (!piece) dot->object().setActive(true);
    }

    const Action openBag{this, [this, index] { UIBackpackSetting::OpenForHero(m_Hero, index); }};
    const Action onTap{this, [this, openBag] { LeaveFor(openBag); }};
    UIEquipment& slot = *EquipIcon[index];
    slot.SetEquipment(piece, m_Hero->m_iLevel, m_bDemo ? Action() : onTap);
    slot.SetType(piece ? UIEquipment::EType::eNormal : UIEquipment::EType::eEmpty);
    slot.object().find("Vacant")->setActive(!piece);
    NewGuideButton::AddNewGuideButton(slot.object(), "PartItem", concat(m_Hero->m_iHeroID), concat(index), m_Panel)
        ->SetHint(hint);
}

void UIHeroData::StylePartDot(Sprite& dot) const {
    dot.setSize({40, 44});
    dot.object().setActive(CUIHint::IsNews(HintType::eEnchance));
}

void UIHeroData::ShowPreHero() { Browse(The<PlayerHeroes>().GetPreHero(m_Hero)); }

void UIHeroData::ShowNextHero() { Browse(The<PlayerHeroes>().GetNextHero(m_Hero)); }

// Talents are kept by hero, and go on waiting.
void UIHeroData::Browse(const Ref<Hero>& other) {
    if (!other || Connecting) return;
    const Action show{this, [this, other] {
                          if (!IsOpen()) return;
                          SendFetterLevelUp();
                          SetHero(other);
                      }};
    if (UsedSkillPoint() > 0) SendSkillUp(show);
    else show();
}

void UIHeroData::OpenExpWindow() {
    if (const auto potions = TheWindows().ShowWindow<UIHeroEXP>(ShowWindowParam::eMask))
        potions->Init(m_Hero, {this, &UIHeroData::RefreshExpHint});
}

void UIHeroData::ShowFullCard() {
    LeaveFor({this, [this] { HeroViews::OpenSkins(m_Hero); }});
}

void UIHeroData::OnLeaderBord() {
    if (!IsOpen()) return;
    LeaveFor([] { ScreenLinks::Rankings.Open(ShowWindowParam::ePage); });
}
