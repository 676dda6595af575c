#include "game/ui/screens/heroes/detail/UIHeroData.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/quests/NewGuide.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/bonds/UIHeroDataFetter.h"
#include "game/ui/screens/heroes/detail/UIHeroDataDetail.h"
#include "game/ui/screens/heroes/detail/UIHeroDataSkill.h"
#include "game/ui/screens/heroes/rank/UIHeroDataGem.h"
#include "game/ui/screens/heroes/talents/UIHeroDataTalent.h"

namespace {

std::string AttributeSheet(const Hero& hero) { return HeroViews::IsOutline(hero) ? "" : hero.AttrString(); }

template<class Page> void RemovePage(Ref<Page>& page) {
    if (page) std::exchange(page, nullptr)->object().destroyNow();
}

} // namespace

void UIHeroData::BindTabs() {
    AttrButton->onClick += {this, &UIHeroData::ShowDetail};
    SkillButton->onClick += {this, &UIHeroData::ShowSkill};
    EquipButton->onClick += {this, &UIHeroData::ShowGemUI};
    TalentButton->onClick += {this, &UIHeroData::ShowTalent};
    FetterButton->onClick += {this, &UIHeroData::ShowFetterUI};
    FetterButton->object().setActive(TheTables().IsVersionEnable(VersionControl::Fetter));
}

void UIHeroData::InitGemPage() { GemUI->Init(this, m_Hero, m_bDemo); }

// Points at their limit have stopped coming back, so that is where the player is most needed.
void UIHeroData::ShowFirstPage() {
    Player& player = ThePlayer();
    _UpdateSkillPoint();
    GemUI->object().setActive(false);
    const bool pointsAreFull = player.HasUnlocked("Skill") && SkillPoint == player.GetVIPService("SkillPointLimit");
    if (pointsAreFull && !NewGuide::Instance()->IsNewGuide()) ShowSkill();
    else ShowGemUI();
}

void UIHeroData::ShowOutline() {
    for (const Ref<Button>& tab : {EquipButton, SkillButton, TalentButton, AttrButton}) tab->object().setActive(false);
    for (const char* unknown : {"EquipIcon", "ExpSymbol", "Experience"}) object().find(unknown)->setActive(false);
    ShowDetail();
}

void UIHeroData::ResetPageButtonSprite() {
    for (const Ref<Button>& tab : {SkillButton, EquipButton, TalentButton, FetterButton})
        tab->setNormalSprite("ID_button_p03");
}

void UIHeroData::HidePages() {
    GemUI->object().setActive(false);
    RemovePage(SkillUI);
    RemovePage(TalentUI);
    RemovePage(DetailUI);
    RemovePage(FetterUI);
}

void UIHeroData::TurnTo(const Ref<Button>& tab) {
    SendFetterLevelUp();
    HidePages();
    ResetPageButtonSprite();
    if (tab != AttrButton) tab->setNormalSprite("ID_button_p03b");
}

template<class Page> Ref<Page> UIHeroData::AddPage(std::string_view name) {
    return instantiate(concat("UILocal/Prefabs/Hero/", name), &object())->get<Page>();
}

void UIHeroData::ShowGemUI() {
    if (GemUI->object().isSwitchedOn()) return;
    TurnTo(EquipButton);
    GemUI->object().setActive(true);
    RefreshPage();
}

void UIHeroData::ShowSkill() {
    if (SkillUI) return;
    if (!ThePlayer().HasUnlocked("Skill")) return TheWindows().ShowSystemLock("Skill");
    TurnTo(SkillButton);
    SkillUI = AddPage<UIHeroDataSkill>("UIHeroDataSkill");
    SkillUI->Init(this, Depth + 2);
    RefreshPage();
    ShowSkillPoints();
}

void UIHeroData::ShowDetail() {
    if (DetailUI) return;
    TurnTo(AttrButton);
    DetailUI = AddPage<UIHeroDataDetail>("UIHeroDataDetail");
    FillDetailPage();
}

void UIHeroData::ShowTalent() {
    if (TalentUI) return;
    TurnTo(TalentButton);
    TalentUI = AddPage<UIHeroDataTalent>("UIHeroDataTalent");
    RefillPage();
    RefreshPage();
}

void UIHeroData::ShowFetterUI() {
    if (FetterUI) return;
    if (!ThePlayer().HasUnlocked("Fetter")) return TheWindows().ShowSystemLock("Fetter");
    TurnTo(FetterButton);
    FetterUI = AddPage<UIHeroDataFetter>("UIHeroDataFetter");
    FetterUI->RefreshUIHeroData = {this, &UIHeroData::RefreshUI};
    FetterUI->Init(m_Hero->m_iHeroID);
}

void UIHeroData::RefillPage() {
    FillDetailPage();
    if (FetterUI) FetterUI->Init(m_Hero->m_iHeroID);
    if (TalentUI) TalentUI->Init(this, m_bDemo);
}

void UIHeroData::FillDetailPage() {
    if (!DetailUI) return;
    DetailUI->Init(Translations::text(m_Hero->m_HeroData.m_iInfoID), AbilityText(), AttributeSheet(*m_Hero), Depth + 1);
}

void UIHeroData::RefreshPage() {
    if (DetailUI) DetailUI->SetAttr(AttributeSheet(*m_Hero));
    if (SkillUI) SkillUI->RefreshSkills(m_Hero);
    if (TalentUI) TalentUI->Refresh();
    if (FetterUI) FetterUI->Refresh();
    if (!GemUI->object().isSwitchedOn()) return;
    GemUI->RefreshGem(m_Hero);
    GemUI->RefreshRankUpButton();
}

std::string UIHeroData::AbilityText() const { return join(HeroViews::AbilityWords(m_Hero->m_iHeroID), "\n"); }

void UIHeroData::ShowSkillPoints() {
    if (!SkillUI || Closing()) return;
    if (m_bDemo) return SkillUI->SetSkillAndCountDown(SkillPointState::Demo, 0, 0);
    _UpdateSkillPoint();
    SkillUI->SetSkillAndCountDown(SPState, SkillPoint - UsedSkillPoint(), SkillPointCountDown());
}
