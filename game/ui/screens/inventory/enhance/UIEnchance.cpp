#include "game/ui/screens/inventory/enhance/UIEnchance.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/PlayerHeroHints.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/framework/lists/ShowGrid.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/inventory/UIEquipment.h"
#include "game/ui/screens/inventory/enhance/UIEnchanceAdd.h"
#include "game/ui/screens/tutorial/LessonOrder.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIEnchance, m_TalkSprite, ItemInformation, NoSelectLabel, m_TalkContent, HeroName, EquipmentName,
         EquipmentPlus, EquipmentRate, EquipmentAttr, m_Wrap, Equipments, SelectMaterial, ("private"), m_HeroList,
         m_iSelectIndex, EquipmentSlot)

namespace {

std::string enhanceRateText(int level) { return concat("+", TheTables().mEnchance.GetValue(level, "attr", "0"), "%"); }

} // namespace

void UIEnchance::Initialize() {
    ListHeroes();
    ShowGrid(*m_Wrap, m_HeroList.size(),
             {this, [this](SceneObject& cell, int index) { SetHeroIcon(index, *cell.get<UIHeroIcon>()); }});
    SelectMaterial->onClick += {this, &UIEnchance::OpenWorkshop};
    onShow += {this, &UIEnchance::Refresh};
    SelectHeroIcon(0);
    Talk("UI42001");
}

void UIEnchance::ListHeroes() {
    m_HeroList = ThePlayer().Heros->GetActiveHeroLists();
    std::ranges::sort(m_HeroList, [](const Ref<Hero>& a, const Ref<Hero>& b) { return a->CompareTo(*b) < 0; });
    PutLessonsTargetsFirst(m_HeroList, "Hero", "UIEnchance", &Hero::m_iHeroID);
}

void UIEnchance::SetHeroIcon(int index, UIHeroIcon& icon) {
    const Ref<Hero> hero = m_HeroList[index];
    const auto choose = [this, index] {
        if (index == m_iSelectIndex) return;
        SelectHeroIcon(index);
        Talk("UI42002");
    };
    icon.Init(hero, {this, choose}, index == m_iSelectIndex ? UIHeroIcon::Type::eSelect : UIHeroIcon::Type::eNormal);
    if (icon.m_Hint) icon.m_Hint->SetActiveType(The<PlayerHeroHints>().IsEnchanceHint(hero->m_HeroData.m_iDataMainID));
    NewGuideButton::AddNewGuideButton(icon.object(), "Hero", "UIEnchance", concat(hero->m_iHeroID));
}

void UIEnchance::SelectHeroIcon(int index) {
    m_iSelectIndex = index;
    EquipmentSlot = -1;
    Refresh();
}

void UIEnchance::Refresh() {
    m_Wrap->ResetAll();
    ShowEquipment(SelectItem());
    const Ref<Hero> hero = SelectHero();
    if (!hero) return;
    HeroName->setText(hero->ColorName());
    for (int slot = 0; slot < Equipments.size(); ++slot) SetEquipmentIcon(slot, hero);
}

void UIEnchance::SetEquipmentIcon(int slot, const Ref<Hero>& hero) {
    using enum UIEquipment::EType;
    UIEquipment& cell = *Equipments[slot];
    const Ref<Item> piece = hero->m_listParts[slot]->GetItem();
    cell.SetEquipment(piece, hero->m_iLevel, {this, [this, slot] { OnSlot(slot); }});
    cell.SetType(!piece ? eEmpty : slot == EquipmentSlot ? eSelect : eNormal);
    cell.object()
        .getBelow<CUIHint>(Search::includeInactive)
        ->SetActiveType(The<PlayerHeroHints>().IsEnchanceHint(hero, slot));
    NewGuideButton::AddNewGuideButton(cell.object(), "Equipment", "UIEnchance", concat(slot));
}

void UIEnchance::OnSlot(int slot) {
    if (!SelectHero()->m_listParts[slot]->IsEquiped()) return Talk("UI42005");
    EquipmentSlot = slot;
    Refresh();
    Talk(SelectItem()->IsMaxEnchanceLevel() ? "UI42004" : "UI42003");
}

Ref<Item> UIEnchance::SelectItem() const {
    const Ref<Hero> hero = SelectHero();
    if (!hero || !hero->m_listParts.hasIndex(EquipmentSlot)) return nullptr;
    const Ref<Item> piece = make<Item>(hero->m_listParts[EquipmentSlot]->ID());
    piece->belongHero = hero;
    return piece;
}

void UIEnchance::ShowEquipment(const Ref<Item>& item) {
    const bool canRise = item && !item->IsMaxEnchanceLevel();
    ItemInformation->setActive(item != nullptr);
    NoSelectLabel->setActive(!item);
    SelectMaterial->setUsable(canRise);
    if (!item) return;

    const int level = item->iBonus;
    EquipmentName->setText(item->ColorName());
    EquipmentPlus->setText(item->GetEnchancePlusString() +
                           (canRise ? "→" + Item::GetEnchancePlusString(level + 1) : ""));
    EquipmentRate->setText(Item::GetEnchanceColor() + enhanceRateText(level) +
                           (canRise ? "→" + enhanceRateText(level + 1) : ""));
    EquipmentAttr->setText(ItemLooks::NextLevelSheet(*item));
}

void UIEnchance::OpenWorkshop() {
    using enum ShowWindowParam;
    const Ref<UIEnchanceAdd> workshop = TheWindows().ShowWindow<UIEnchanceAdd>(eFramedPage);
    if (!workshop) return;
    workshop->Init(SelectItem());
    Hide();
}

void UIEnchance::Talk(const std::string& key) {
    m_TalkContent->setKey(key);
    PlayTweens(*m_TalkSprite);
}

bool UIEnchance::OnUndo() {
    MarkHintSeen(HintType::eEnchance, "eEnchance");
    return CUIWindow::OnUndo();
}
