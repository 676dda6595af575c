#include "game/ui/screens/stages/popup/UILevelInfo.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerStages.h"
#include "game/model/quests/NewGuide.h"
#include "game/platform/Option.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/stages/UIBattleTip.h"
#include "game/ui/screens/team/UITeam.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UILevelInfo, ReadyBtn, RaidsBtn, Raids10Btn, BuyTimesBtn, rank_star, LevelTitle, LevelContent,
         level_name_label, StmainaCost, DailyTimes, Power, HeroPower, recommendlb, rank_star_label, RaidsTicket,
         TicketCostLabel, raidsCurrencylb, raidsTicketCostLabel, RankStar, Headslot, Itemslot, itemSlotGrid,
         recommendHerop, starSlot, EliteFrame, firstReward, firstRewardSFX, contentg, recommendHero, onlyUseGemLabel,
         SweepGroup, TimesGroup, ("optional"), raidsExpeditionBtn, ("private"), LevelID, stageID, BattleType,
         ticket_cost, HeroLevelPower, canusetimes, usetimes, raidstimes, CallBack, RaidsExpeditionCallBack, ReadyButton,
         window, headBtn)

namespace {

const ScreenPlug levelInfoPlug(ScreenLinks::LevelInfo, [](SceneObject& window, int levelID) {
    window.get<UILevelInfo>()->setLevelInfo(levelID, true);
});
const ScreenPlug afterBattlePlug(ScreenLinks::LevelInfoAfterBattle, [](SceneObject& window, int levelID, bool raids) {
    window.get<UILevelInfo>()->setLevelInfo(levelID, raids);
});

} // namespace

void UILevelInfo::Initialize() {
    for (const Ref<Sprite>& star : RankStar) star->object().setActive(false);
    SweepGroup->setActive(false);
    TimesGroup->setActive(false);

    ReadyBtn->onClick += {this, &UILevelInfo::OnRadyBtn};
    BuyTimesBtn->onClick += {this, [this] { buyTimes_(true, {}); }};
    RaidsBtn->onClick += {this, [this] { BattleType == Game::BattleType::Expedition ? OnRaidExpedition() : Raids(1); }};
    Raids10Btn->onClick += {this, &UILevelInfo::OnRaids10Btn};
    if (raidsExpeditionBtn) raidsExpeditionBtn->onClick += {this, &UILevelInfo::OnRaidExpedition};

    if (!TheTables().IsVersionEnable(VersionControl::LevelStarInfo_KR)) return;
    rank_star_label->setText(Translations::text("UI20062"));
    rank_star->onPress += {this, [this] { rank_star_label->object().setActive(true); }};
    rank_star->onRelease += {this, [this] { rank_star_label->object().setActive(false); }};
}

bool UILevelInfo::OnUndo() {
    // Only a battle that has begun goes on with a run.
    Option::Instance()->autoRepeating.Set(false);
    OnClose();
    if (Closing()) std::exchange(CallBack, nullptr).callIfSet();
    return true;
}

void UILevelInfo::OnDestroy() {
    if (window) window->object().destroy();
    CUIWindow::OnDestroy();
}

int UILevelInfo::LevelValue(std::string_view column) const {
    return TheTables().mLevelTable.GetValue(LevelID, column, 0);
}

void UILevelInfo::setLevelInfo(int levelID, bool Raids) {
    using enum Game::BattleType;
    CommonData& tables = TheTables();
    const Player& player = ThePlayer();
    LevelID = levelID;
    ticket_cost = LevelValue("TicketCost");
    stageID = BattleInfo::getStageID(levelID);
    BattleType = BattleInfo::getLevelBattleType(levelID);
    BattleInfo::Instance()->teamGroupID = LevelValue("Team");
    ReadyButton = NewGuideButton::AddNewGuideButton(ReadyBtn->object(), "Button", concat(levelID), "GO");
    ReadyButton->CancelAutoEvent();

    starSlot->setActive(Raids || BattleType != Normal);
    EliteFrame->setActive(BattleType != Normal);
    for (int i = 0; i < RankStar.size(); ++i)
        RankStar[i]->object().setActive(i < player.GetStageRecordData(levelID, "Rank"));
    const bool showsName = tables.IsVersionEnable(VersionControl::LevelStageInfo_KR);
    const std::string name = showsName ? Translations::text(concat("LN", levelID)) : "";
    StmainaCost->setText(concat(LevelValue("StaminaCost")));

    const int firstRewardID = tables.mLevelDrop.GetValue(levelID, "FirstTimeReward", 0);
    const bool isFirstReward =
        !The<PlayerStages>().GetStageRecord(levelID) && !tables.GetRewardList(firstRewardID).empty();
    SweepGroup->setActive(!isFirstReward && Raids && BattleType != Fetter && BattleType != Festival);
    RefreshPlayTimes();
    // It may follow a battle that went on past the day's end.
    if (Main::Instance()->IsNewDayAhead())
        The<PlayerStages>().LoadStageRecord(WhileConnecting({this, &UILevelInfo::RefreshPlayTimes}));
    setEnemyicon();
    setItemicon();
    setPower();
    setLevelContent();
    level_name_label->setText(name != LevelTitle->text() ? name : "");
    onShow += {this, &UILevelInfo::setPower};
    // The store may have brought tickets, or a VIP level with more plays.
    onShow += {this, &UILevelInfo::RefreshPlayTimes};
    if (isFirstReward) ShowFirstReward(firstRewardID);

    if (!Option::Instance()->autoRepeating()) return;
    OnRadyBtn();
    // Whatever has kept the run from going on ends it, so that nothing starts by itself later.
    if (!IsHidden()) Option::Instance()->autoRepeating.Set(false);
}

bool UILevelInfo::CheckBag() const { return NewGuide::Instance()->IsNewGuide() || CUIManager::CheckEquipmentBag(); }

void UILevelInfo::OnRadyBtn() {
    using enum Game::BattleType;
    if (!CheckBag()) return;
    const Action again{this, &UILevelInfo::OnRadyBtn};
    if (const int need = LevelValue("StaminaCost"); std::cmp_less(ThePlayer().Stamina(), need)) {
        if (NewGuide::Instance()->IsNewGuide()) NewGuide::Instance()->Pause();
        return buyStamina_(need, again);
    }

    // The day may have changed since the pop-up was filled.
    RefreshPlayTimes();
    if (canusetimes < 1) return buyTimes_(false, again);
    ReadyButton->Next();
    const bool isExpedition = BattleType == Expedition;
    OpenTeam(isExpedition ? TeamPurpose::Expedition : TeamPurpose::EnterFight, {this, &UILevelInfo::StartBattle});
}

void UILevelInfo::OpenTeam(TeamPurpose purpose, const Action& onStart) {
    LevelLimits limits = TeamRules::LimitsOf(LevelID);
    if (purpose == TeamPurpose::RaidsExpedition) limits[Game::LevelLimitType::HeroPower] = HeroLevelPower;
    const Ref<UITeam> team = TheWindows().ShowWindow<UITeam>(ShowWindowParam::ePage);
    if (!team) return;
    Hide();
    team->levelID = LevelID;
    team->Init(LevelValue("Team"), HeroLevelPower, onStart, purpose, limits);
}

void UILevelInfo::StartBattle() {
    const auto toBattle = [] {
        BattleInfo::Instance()->IsPVP = false;
        BattleInfo::ToFightingScene(true);
    };
    BattleInfo::Instance()->EnterInstance(LevelID, toBattle, !NewGuide::Instance()->IsNewGuide());
}
