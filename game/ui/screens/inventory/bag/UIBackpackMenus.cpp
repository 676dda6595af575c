#include "engine/widgets/Widgets.h"
#include "engine/widgets/input/Pointers.h"
#include "game/model/items/ItemRankUpManager.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/PlayerGrowth.h"
#include "game/model/player/growth/PlayerHeroHints.h"
#include "game/rules/ItemId.h"
#include "game/session/Prompts.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/screens/inventory/UIEquipment.h"
#include "game/ui/screens/inventory/bag/UIBackpackSetting.h"

Ref<UIBackpackSetting> UIBackpackSetting::OpenForHero(const Ref<Hero>& hero, int slot) {
    const Ref<SceneObject> window = TheWindows().ShowWindow(EquipPath, true, true, false);
    if (!window) return nullptr;
    const Ref<UIBackpackSetting> bag = window->get<UIBackpackSetting>();
    bag->isHeroEquiping = true;
    bag->nowEquipingHero = hero;
    bag->heroOldPower = hero->Power();
    bag->partNum = slot;
    bag->Init();
    return bag;
}

void UIBackpackSetting::BindMenus() {
    for (const List<Ref<Button>>& menu : {PartButtons, SlotButtons})
        for (int slot = 0; slot < menu.size(); ++slot) menu[slot]->onClick += {this, [this, slot] { ShowSlot(slot); }};
}

void UIBackpackSetting::ShowSlot(int slot) {
    defultPartTypeNum = slot;
    partNum = PartOfSlot(slot);
    MarkChosenTab(isHeroEquiping ? SlotButtons : PartButtons, slot);
    MakeRightBorder(ItemType::NewEquip, false);
}

void UIBackpackSetting::HeroEquipingMenu() {
    menuHeroEquiping->setActive(true);
    menuEnhance->setActive(false);
    SetShown(Btn_equipToHero, true);
    rightMenuEnhance->setNormalSprite("button_secondary");
    Title->setText(nowEquipingHero->Name());
    // The workshop may have raised it since.
    heroOldPower = nowEquipingHero->Power();
    SetUIEquipment();
    if (nowEquipingHero->m_listParts.hasIndex(partNum)) ShowSlot(partNum);
}

void UIBackpackSetting::SetUIEquipment() {
    for (int slot = 0; slot < SlotButtons.size(); ++slot)
        SlotButtons[slot]->object().getBelow<UIEquipment>()->RefreshEquipment(
            nowEquipingHero->m_listParts[slot]->GetItem());
}

void UIBackpackSetting::EquipToHero() {
    const int slot = itemNow->PartType;
    const bool takesOff = itemNow->belongHero == nowEquipingHero;
    if (!takesOff && nowEquipingHero->m_iLevel < itemNow->UseLevel)
        return Alert(concat(Translations::text("UI80017"), itemNow->UseLevel));
    The<PlayerGrowth>().HeroEquipPart(
        nowEquipingHero->m_listParts[slot]->GetItem(), nowEquipingHero->m_iHeroID, slot, takesOff ? "" : itemNow->ID,
        WhileConnecting({this, &UIBackpackSetting::RefreshAfterEquip}), 0, 0, heroOldPower);
}

void UIBackpackSetting::RefreshAfterEquip() {
    Pointers::changeMeaningOfLastTap(); // "Equip" is "Take off" now, or the other way round
    heroOldPower = nowEquipingHero->Power();
    SetUIEquipment();
    RebuildPage();
}

void UIBackpackSetting::SetRedPoint() {
    if (!isHeroEquiping) return;
    PlayerHeroHints& heroHints = The<PlayerHeroHints>();
    const int heroID = nowEquipingHero->m_iHeroID;
    const bool isForgeNews = CUIHint::IsNews(HintType::eEnchance);
    const bool showsOwnPiece = itemNow && itemNow->belongHero == nowEquipingHero;
    enhanceRedPoint->SetActiveType(isForgeNews && showsOwnPiece &&
                                   heroHints.IsHeroEnhanceHint(heroID, defultPartTypeNum));
    for (int slot = 0; slot < SlotButtons.size(); ++slot)
        SlotButtons[slot]
            ->object()
            .getBelow<CUIHint>(Search::includeInactive)
            ->SetActiveType((isForgeNews || !nowEquipingHero->m_listParts[slot]->IsEquiped()) &&
                            heroHints.IsHeroEquipHint(heroID, slot));
}

void UIBackpackSetting::itemRankUpMenu() {
    itemRankUpPriceLabel->setText(concat(rankUpItem->item_RankUpCoinAmount));
    ShowChosenCount();
}

void UIBackpackSetting::ShowChosenCount() {
    itemRankUpChooseLabel->setText(
        concat(ThePlayer().itemRankUpManager->itemRankUpChooseList.size(), " / ", rankUpItem->item_RankUpItemAmount));
}

void UIBackpackSetting::OnItemRankUpOKBtn() {
    const ItemRankUpManager& rankUp = *ThePlayer().itemRankUpManager;
    if (rankUp.itemRankUpChooseList.size() < rankUp.maxChoose) return TheWindows().ShowAlertKey("UI510010");
    if (!CanPayCoins(*this, rankUpItem->item_RankUpCoinAmount)) return;

    const Action send{this, &UIBackpackSetting::SendRankUp};
    const Action warnFirst{this, [send] { Ask(Translations::text("UI510009"), send); }};
    const bool losesEnchantments = std::ranges::any_of(rankUp.itemRankUpChooseList, &Item::IsHaveEnchanting);
    Ask(Translations::text("UI510008"), losesEnchantments ? warnFirst : send);
}

void UIBackpackSetting::SendRankUp() {
    ThePlayer().itemRankUpManager->UseItemRankUp({this, [this] {
                                                      afterRankUpAction.callIfSet();
                                                      OnUndo();
                                                  }});
}
