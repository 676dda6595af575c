#include "game/ui/screens/heroes/skins/UIHeroSkin.h"

#include "engine/widgets/Widgets.h"
#include "engine/widgets/layout/TableLayout.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroLooks.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/quests/NewGuide.h"
#include "game/model/quests/Quest.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/skins/UIHeroSkinSlot.h"
#include "game/ui/screens/heroes/skins/UISkinText.h"

DESCRIBE(UIHeroSkin, _selectSkin_Btn, _selectWing_Btn, _card, Title_Name, _wing_Adj, _skinConditon, _wingConditon,
         _hero_String, _condition_String, _allgrid, _texttopview, ("private"), myhero, ui_type, m_skinID, m_wingID,
         playeaction, _changeSkin)

namespace {

List<std::string> BonusLines(const HeroLooks::Bonus& bonus) {
    List<std::string> lines;
    for (const auto& [nameKey, points] : bonus) lines.add(concat(Translations::text(nameKey), '+', points));
    return lines;
}

void AddSkinLine(TableLayout& list, bool checked, std::string_view text) {
    instantiate(UISkinText::Path, &list.object())->get<UISkinText>()->SettingUI(checked, false, text, false);
}

/// The entry that a lesson is about to point at, or else `usual`.
int TutorialTargetOr(std::string_view type, const List<int>& entries, int usual) {
    const List<std::string> targets = NewGuide::Instance()->GetTypeTargetValue(type, "");
    const int target = targets.empty() ? 0 : parseInt(targets.front()).value_or(0);
    return entries.contains(target) ? target : usual;
}

} // namespace

void UIHeroSkin::SettingUI(const Ref<Hero>& hero, const Action& onChanged, bool openWing) {
    myhero = hero;
    _changeSkin = onChanged;
    m_skinID = TutorialTargetOr("HeroSkin", HeroLooks::SkinsOf(hero->m_iHeroID), hero->SkinID());
    m_wingID = TutorialTargetOr("HeroWing", HeroLooks::WingsOf(*hero), WornWing());
    _selectSkin_Btn->onClick += {this, [this] { OnTab(Tab::skin); }};
    _selectWing_Btn->onClick += {this, [this] { OnTab(Tab::wing); }};
    onShow += {this, &UIHeroSkin::RefreshUI};

    const bool hasOnlyWings = !The<PlayerHeroes>().IsHeroSkinOpen(*hero) && The<PlayerHeroes>().IsHeroWingOpen(*hero);
    ChangeButtonType(openWing || hasOnlyWings ? Tab::wing : Tab::skin);
}

int UIHeroSkin::WornWing() const { return myhero->m_iNowWing != 0 ? myhero->m_iNowWing : HeroLooks::noWing; }

List<int> UIHeroSkin::Entries() const {
    return ui_type == Tab::skin ? HeroLooks::SkinsOf(myhero->m_iHeroID) : HeroLooks::WingsOf(*myhero);
}

LookOffer UIHeroSkin::OfferOf(int id) const {
    return ui_type == Tab::skin ? LookOffer::Skin(id) : LookOffer::Wing(*myhero, id);
}

void UIHeroSkin::OnTab(Tab tab) {
    const bool isOpen =
        tab == Tab::skin ? The<PlayerHeroes>().IsHeroSkinOpen(*myhero) : The<PlayerHeroes>().IsHeroWingOpen(*myhero);
    if (!isOpen) TheWindows().ShowSystemLock(tab == Tab::skin ? "HeroSkin" : "HeroWing");
    else if (tab != ui_type && !playeaction) ChangeButtonType(tab);
}

void UIHeroSkin::ChangeButtonType(Tab tab) {
    ui_type = tab;
    _selectSkin_Btn->setNormalSprite(tab == Tab::skin ? "tab_on" : "tab_off");
    _selectWing_Btn->setNormalSprite(tab == Tab::wing ? "tab_on" : "tab_off");
    RefreshUI();
}

void UIHeroSkin::RefreshUI() {
    const LookOffer offer = OfferOf(Chosen());
    const bool isSkin = ui_type == Tab::skin;
    _card->SettingUI(offer, {});
    Title_Name->setText(myhero->Name() + Translations::text(isSkin ? "UI190107" : "UI190108"));
    _skinConditon->setActive(isSkin);
    _wingConditon->setActive(!isSkin);
    if (isSkin) GetCondition(offer.id);
    else _wing_Adj->setKey(TheTables().mHeroWingAttribute.GetValue(std::max(offer.id, 0), "HeroWingDescription", ""));
    ShowBonuses();
    SetAllAttr();
}

void UIHeroSkin::GetCondition(int skinID) {
    _condition_String->object().destroyChildren();
    const Ref<Quest> quest = HeroLooks::HasSkin(skinID) ? nullptr : HeroLooks::QuestOf(skinID);
    if (HeroLooks::HasSkin(skinID)) AddSkinLine(*_condition_String, false, Translations::text("UI190003"));
    if (quest) AddSkinLine(*_condition_String, false, Translations::text("HeroEarnSkin"));
    for (int i = 0; quest && i < quest->m_QuestData->m_Target.size(); ++i) {
        const QuestCondition& target = quest->m_QuestData->m_Target[i];
        if (target.m_iType == 0 && target.m_iParam == 0 && target.m_iValue == 0) continue;
        bool isMet = false;
        const std::string line = TheTables().GetSkinCondition(target, quest->m_Progress[i], isMet);
        AddSkinLine(*_condition_String, isMet, line);
    }
    _condition_String->arrange();
}

void UIHeroSkin::ShowBonuses() {
    _hero_String->destroyChildren();
    int top = 0;
    for (const int id : Entries()) {
        if (id == myhero->m_iHeroID || id == HeroLooks::noWing) continue;
        const LookOffer offer = OfferOf(id);
        const HeroLooks::Bonus bonus = ui_type == Tab::skin ? HeroLooks::BonusOfSkin(id) : HeroLooks::BonusOfWing(id);
        top = instantiate(HeroSkinTextPrefab::Path, _hero_String)
                  ->get<HeroSkinTextPrefab>()
                  ->SettingUI(false, true, offer.name, BonusLines(bonus), offer.status == LookOffer::Status::owned, top,
                              id == Chosen());
    }
    _texttopview->scrollToStart();
}

void UIHeroSkin::SetAllAttr() {
    HeroLooks::Bonus total;
    const auto add = [&total](const HeroLooks::Bonus& bonus) {
        for (const auto& [nameKey, points] : bonus) total[nameKey] += points;
    };
    for (const int id : HeroLooks::SkinsOf(myhero->m_iHeroID))
        if (id != myhero->m_iHeroID && HeroLooks::HasSkin(id)) add(HeroLooks::BonusOfSkin(id));
    for (const int id : HeroLooks::WingsOf(*myhero))
        if (myhero->m_iWing.contains(id)) add(HeroLooks::BonusOfWing(id));

    _allgrid->object().destroyChildren();
    for (const std::string& line : BonusLines(total)) AddSkinLine(*_allgrid, false, line);
    _allgrid->arrange();
}

bool UIHeroSkin::OnUndo() {
    if (Connecting) return false;
    const int skinID = HeroLooks::HasSkin(m_skinID) ? m_skinID : myhero->SkinID();
    const int wingID = HeroLooks::HasWing(*myhero, m_wingID) ? m_wingID : WornWing();
    if (skinID == myhero->SkinID() && wingID == WornWing()) return CUIWindow::OnUndo();

    // A refusal has been told, and must not keep the player in here.
    const Action close{this, &UIHeroSkin::OnClose};
    const Action changed{this, [this] {
                             _changeSkin.callIfSet();
                             OnClose();
                         }};
    const Completion done(changed, {this, [close](const std::string&) { close(); }});
    HeroLooks::Wear(myhero->m_iHeroID, skinID, std::max(wingID, 0), WhileConnecting(done));
    return true;
}
