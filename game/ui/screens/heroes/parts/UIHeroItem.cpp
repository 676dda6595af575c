#include "game/ui/screens/heroes/parts/UIHeroItem.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/screens/heroes/parts/PartPowers.h"
#include "game/ui/screens/heroes/parts/UIHeroItemConfirm.h"
#include "game/ui/screens/inventory/UIEquipment.h"
#include "game/ui/screens/inventory/popups/UIItemOnDetail.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIHeroItem, ItemContent, ItemPower, Equiped, ItemKinds, ItemIcon, ItemName, ButtonText, EquipLevelLower,
         EquipButton, Hint, ("private"), m_hero, m_worn, m_item, m_part, m_onFinished)

void UIHeroItem::Init(const Ref<Hero>& hero, const Ref<Item>& worn, const Ref<Item>& item, int part, int enhanceLevel,
                      State state, const Callback<void(const Ref<Item>&)>& onClick, const Action& onFinished) {
    ItemContent->setActive(item != nullptr);
    if (!item) return;
    const auto atSlotLevel = [enhanceLevel](const Item& piece) {
        const Ref<Item> copy = make<Item>(piece.ID);
        copy->SetEnchance(enhanceLevel);
        return copy;
    };
    m_hero = hero;
    m_worn = worn ? atSlotLevel(*worn) : nullptr;
    m_item = atSlotLevel(*item);
    m_part = part;
    m_onFinished = onFinished;

    const Action choose{this, [this, onClick] { onClick(m_item); }};
    ItemIcon->SetEquipment(m_item, hero->m_iLevel, choose);
    ItemIcon->SetType(UIEquipment::EType::eNormal);
    ItemContent->get<Button>()->onClick.set(choose);
    ItemName->setText(m_item->ColorName());
    ShowPowers(state);
    ShowButton(state);
}

// Both copies have the slot's level for their own, so that a piece is no better for having been enhanced already.
void UIHeroItem::ShowPowers(State state) {
    const bool isAdvice = state == State::Recommend;
    const std::optional<int> level = m_worn && !isAdvice ? std::optional(0) : std::nullopt;
    const PartPowers worn = PartPowers::Of(m_worn, level);
    const PartPowers own = isAdvice ? PartPowers::Lowest(*m_item) : PartPowers::Of(m_item, level);
    ShowPartValue(*ItemPower, concat(Translations::text("UI80032"), own.total), own.total - worn.total);
    for (int kind = 0; kind < ItemKinds.size(); ++kind) {
        const int change = isAdvice ? 0 : own.byKind[kind] - worn.byKind[kind];
        ShowPartValue(*ItemKinds[kind], concat(isAdvice ? own.byKind[kind] : std::abs(change)), change);
        ItemKinds[kind]->find("Icon")->setActive(!isAdvice);
    }
}

void UIHeroItem::ShowButton(State state) {
    const bool isUsable = m_hero->m_iLevel >= m_item->UseLevel, canEquip = state == State::Normal && isUsable;
    Equiped->setActive(state == State::Equiped);
    EquipLevelLower->object().setActive(state == State::Normal && !isUsable);
    EquipLevelLower->setText(concat(Translations::text("UI80017"), m_item->UseLevel));
    Hint->SetActiveType(canEquip && PartPowers::Of(m_worn).total < m_item->GetPowerValue());

    EquipButton->object().setActive(canEquip || state == State::Recommend);
    EquipButton->setNormalSprite(canEquip ? "ID_button_p01" : "ID_button_p03b");
    ButtonText->setKey(canEquip ? "UI290002" : "UI50010");
    if (!canEquip) {
        EquipButton->onClick.set({this, [this] {
                                      if (const auto details =
                                              TheWindows().ShowWindow<UIItemOnDetail>(ShowWindowParam::eMask))
                                          details->SetMainItem(m_item);
                                  }});
        return;
    }
    EquipButton->onClick.set({this, &UIHeroItem::Equip});
    NewGuideButton::AddNewGuideButton(EquipButton->object(), "HeroItem", "", m_item->ID, nullptr, false)->SetHint(Hint);
}

void UIHeroItem::Equip() {
    if (m_worn) {
        if (const auto question = TheWindows().ShowWindow<UIHeroItemConfirm>(ShowWindowParam::eMask))
            question->Init(m_hero, m_part, m_worn, m_item, m_onFinished);
        return;
    }
    const Action equipped{this, [this] {
                              EquipButton->object().get<NewGuideButton>()->Skip();
                              m_onFinished.callIfSet();
                          }};
    UIHeroItemConfirm::PutOn(*object().getAbove<CUIWindow>(), *m_hero, m_part, *m_item, equipped);
}
