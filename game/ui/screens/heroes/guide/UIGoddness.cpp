#include "game/ui/screens/heroes/guide/UIGoddness.h"

#include "engine/animation/PoseTweens.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/guide/UIBlock_Goddness.h"
#include "game/ui/screens/team/UITeam.h"

DESCRIBE(UIGoddness, TotoalPower, m_listGoddness, Normal, FetterChoose, EquipChoose, FetterClose, FetterLvUp,
         FetterNewHero, EquipClose, EquipLevel, EquipShop, EquipSummon, EquipEquip)

namespace {

// The numbers of the first text of each series. Each goes on by measure or by rating, and the tips by 100 a rating.
constexpr int ratingColors = 430001, measureNames = 430007, goCaptions = 430021, ratingTips = 430101,
              closedTips = 430501, ratingWords = 430604;

eGoddnessStage ShownStage(eGoddnessType type, const GrowthRating& rating) {
    return GrowthRating::IsOpen(type) ? rating.Rate(type) : eGoddnessStage::NotOpen;
}

} // namespace

std::string UIGoddness::TitleOf(eGoddnessType type, const GrowthRating& rating) {
    const int stage = static_cast<int>(ShownStage(type, rating));
    return concat(NumberedText(ratingColors + stage), NumberedText(measureNames + static_cast<int>(type)),
                  NumberedText(ratingWords + stage), "[-]");
}

void UIGoddness::Initialize() {
    using enum eGoddnessType;
    for (const Ref<Button>& button : {FetterClose, EquipClose}) button->onClick += {this, [this] { ShowView(Normal); }};
    FetterLvUp->onClick += {this, [this] { OpenTeam(TeamPurpose::Goddness_Fetter, HeroFetter); }};
    FetterNewHero->onClick += {this, [this] { OpenTeam(TeamPurpose::Goddness_NoHero, UnKnown); }};
    EquipEquip->onClick += {this, [this] { OpenTeam(TeamPurpose::Goddness_Equip, HerpEquip); }};
    EquipLevel->onClick += OpenCampaign;
    EquipSummon->onClick += [] { CUIManager::ShowWindowByType(UIWindowType::Gacha); };
    EquipShop->onClick += [] {
        if (CUIManager::ShowWindowByType(UIWindowType::Shop_Normal)) TheWindows().UpdateHintUI(HintType::eAllShop);
    };
    onShow += {this, &UIGoddness::reFreshBroad};
    reFreshBroad();
}

bool UIGoddness::OnUndo() {
    if (!Normal->isSwitchedOn()) {
        ShowView(Normal);
        return true;
    }
    MarkHintSeen(HintType::eGoddness, "eGoddness");
    return CUIWindow::OnUndo();
}

void UIGoddness::reFreshBroad() {
    const GrowthRating rating;
    TotoalPower->setText(HeroViews::PowerOfAllText());
    for (int n = 0; n < std::min(m_listGoddness.size(), GrowthRating::measureCount); ++n)
        SetupGoddness(*m_listGoddness[n], eGoddnessType(n), rating);
}

void UIGoddness::SetupGoddness(UIBlock_Goddness& row, eGoddnessType type, const GrowthRating& rating) {
    row.m_eType = type;
    row.m_eStage = ShownStage(type, rating);
    const int measure = static_cast<int>(type), stage = static_cast<int>(row.m_eStage);
    const bool isOpen = row.m_eStage != eGoddnessStage::NotOpen;
    row.m_lbTitle->setText(TitleOf(type, rating));
    row.m_lbTip->setText(NumberedText(isOpen ? ratingTips + measure + 100 * stage : closedTips + measure));
    row.m_lbBtn->setText(NumberedText(goCaptions + measure));
    row.m_btn_Go->object().setActive(isOpen && row.m_eStage != eGoddnessStage::Wonderful);
    row.m_btn_Go->onClick.set({this, [this, type] { GoTo(type); }});
}

void UIGoddness::GoTo(eGoddnessType type) {
    using enum eGoddnessType;
    switch (type) {
    case TeamLevel: CUIManager::ShowWindowByType(UIWindowType::Quest, {}, 0, true, ShowWindowParam::ePage); break;
    case HeroLevel: OpenTeam(TeamPurpose::Goddness_Level, type); break;
    case HeroRank: OpenTeam(TeamPurpose::Goddness_Rank, type); break;
    case HeroStar: OpenTeam(TeamPurpose::Goddness_Star, type); break;
    case SkillLevel: OpenTeam(TeamPurpose::Goddness_Skill, type); break;
    case EquipEnhance: OpenTeam(TeamPurpose::Goddness_Enchance, type); break;
    case HeroFetter: ShowView(FetterChoose); break;
    case HerpEquip: ShowView(EquipChoose); break;
    case UnKnown: break;
    }
}

void UIGoddness::ShowView(const Ref<SceneObject>& view) {
    for (const Ref<SceneObject>& each : {Normal, FetterChoose, EquipChoose}) each->setActive(each == view);
}

void UIGoddness::OpenTeam(TeamPurpose purpose, eGoddnessType measure) {
    if (TheWindows().GetWindow<UITeam>()) return;
    const Ref<UITeam> team = TheWindows().ShowWindow<UITeam>(ShowWindowParam::ePage);
    if (!team) return;
    team->GoddnessValue = GrowthRating().Target(measure);
    team->Init(0, 0, {this, &UIGoddness::reFreshBroad}, purpose);
}

// The map slides in from where the town has its button.
void UIGoddness::OpenCampaign() {
    const Action hideBoard = [] { TheWindows().HideLastWindow(ScreenLinks::Campaign.path); };
    const Ref<SceneObject> map = CUIManager::ShowWindowByType(UIWindowType::Battle, hideBoard);
    if (!map) return;
    const Vec3 home = map->localPosition();
    map->setLocalPosition(home + Vec3{593, -282, 0});
    tweenTo<PositionTween>(*map, home, tweenSeconds);
}
