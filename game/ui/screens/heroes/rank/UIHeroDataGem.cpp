#include "game/ui/screens/heroes/rank/UIHeroDataGem.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/heroes/HeroRequests.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/quests/NewGuide.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/cards/UIHeroDataCard.h"
#include "game/ui/screens/heroes/detail/UIHeroData.h"
#include "game/ui/screens/heroes/rank/UIHeroEquip.h"
#include "game/ui/screens/heroes/rank/UIHeroRankUp.h"
#include "game/ui/screens/inventory/UIEquipment.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIHeroDataGem, Equipments, RankUpButton, moneyLabel, RankUpButtonSFX, EquipRankUpSFX, money, allInfo,
         notMaxLabel, maxLabel, ("optional"), EquipBackgroundIcon, EquipBackgroundCenter, ("private"), MainUI, m_Hero,
         m_bDemo, CanRankUp, RankUpNewGuideButton, DestroySFXList)

namespace {

/// The third digit of a token's id tells its kind.
std::string_view TokenColor(int itemID) {
    constexpr std::string_view byKind[] = {"red", "green", "blue", "yellow", "purple", "gr_yellow"};
    const std::string digits = concat(itemID);
    const int kind = digits.size() < 3 ? 0 : digits[2] - '0';
    return kind >= 1 && kind <= std::ssize(byKind) ? byKind[kind - 1] : "white";
}

} // namespace

void UIHeroDataGem::Init(const Ref<UIHeroData>& window, const Ref<Hero>& hero, bool demo) {
    MainUI = window;
    m_Hero = hero;
    m_bDemo = demo;
    RankUpButton->onClick += {this, &UIHeroDataGem::OnRankUp};
    RankUpNewGuideButton =
        NewGuideButton::AddNewGuideButton(RankUpButton->object(), "Button", "UIHeroData", "RankUp", nullptr, false);
}

void UIHeroDataGem::RefreshGem(const Ref<Hero>& hero) {
    m_Hero = hero;
    for (int index = 0; index < Equipments.size(); ++index) SetEquipment(index);
}

void UIHeroDataGem::SetEquipment(int index) {
    Player& player = ThePlayer();
    const HeroEquipment& price = m_Hero->m_HeroEquipment;
    const Ref<Item> item = make<Item>(price.m_iItemID[index], price.m_iItemCost[index]);
    const auto open = [this, item] { MainUI->LeaveFor({this, [this, item] { ShowUIHeroEquip(item); }}); };
    UIEquipment& slot = *Equipments[index];
    slot.SetEquipment(item, m_Hero->m_iLevel, MainUI ? Action{this, open} : Action());
    slot.SetType(static_cast<UIEquipment::EType>(The<PlayerHeroes>().GetHeroEquipmentType(*m_Hero, index, m_bDemo)));
    slot.SetCount(player.GetItemAmountByID(item->tableID), item->Amount);
    slot.Count->object().setActive(HeroRequests::HasNextRank(*m_Hero));
    NewGuideButton::AddNewGuideButton(slot.object(), "GemSlot", concat(m_Hero->m_iHeroID), concat(index));
}

// When it closes, the detail window is shown again, and that redraws this page.
void UIHeroDataGem::ShowUIHeroEquip(const Ref<Item>& item) {
    if (const auto sources = TheWindows().ShowWindow<UIHeroEquip>(ShowWindowParam::ePage)) sources->Init(item);
}

void UIHeroDataGem::RefreshRankUpButton() {
    const bool hasNextRank = HeroRequests::HasNextRank(*m_Hero);
    allInfo->setActive(hasNextRank);
    notMaxLabel->setActive(hasNextRank);
    maxLabel->setActive(!hasNextRank);
    const bool isComplete = HeroRequests::HasRankUpItems(*m_Hero);
    for (const Ref<SceneObject>& decoration : {EquipBackgroundIcon, EquipBackgroundCenter})
        if (decoration) decoration->setActive(isComplete);

    CanRankUp = isComplete && !m_bDemo && RankUpNewGuideButton;
    RankUpButtonSFX->setActive(CanRankUp);
    RankUpButton->setNormalSprite(CanRankUp ? "ID_button_p01" : "ID_button_p03a");
    if (RankUpNewGuideButton) RankUpNewGuideButton->EnableButton(CanRankUp);
    money->setActive(m_Hero->m_HeroEquipment.m_iCost != 0);
    moneyLabel->setText(concat(m_Hero->m_HeroEquipment.m_iCost));
}

void UIHeroDataGem::OnRankUp() {
    if (!CanRankUp || MainUI->Connecting || !MainUI->CheckCoins(m_Hero->m_HeroEquipment.m_iCost)) return;
    RankUpNewGuideButton->EnableButton(false);
    RankUpButtonSFX->setActive(false);
    NewGuide::Instance()->LockAll();
    AddRankUpEffects();

    const Ref<Hero> before = make<Hero>(*m_Hero);
    before->RefreshPower();
    const Action onePartDone =
        HeroViews::AfterBoth(MainUI->WhileConnecting({this, [this, before] { EndRankUp(before); }}));
    ThePlayer().Heros->HeroRankUp(before->m_iHeroID, before->m_iRank + 1, Completion::Regardless(onePartDone));
    // The window runs the clip, so that it goes on when the player turns to another page.
    HeroViews::PlayClip(*MainUI, &MainUI->object(), "UI_hero_rankup", onePartDone);
}

void UIHeroDataGem::AddRankUpEffects() {
    for (int i = 0; i < Equipments.size(); ++i) {
        const std::string path = concat("UILocal/SFX/sfx_UI_star", TokenColor(m_Hero->m_HeroEquipment.m_iItemID[i]));
        DestroySFXList.add(HeroViews::AddEffect(path, Equipments[i]->object()));
    }
    const std::string path = "UILocal/SFX/sfx_hero_rankup_" + CommonData::GetHeroRankColorString(m_Hero->m_iRank + 1);
    DestroySFXList.add(HeroViews::AddEffect(path, object(), MainUI->HeroCardUI->HeroCardFrame));
    EquipRankUpSFX->setActive(true);
}

void UIHeroDataGem::EndRankUp(const Ref<Hero>& before) {
    NewGuide::Instance()->UnlockAll();
    DestroySFXObject();
    MainUI->Refresh();
    const Ref<Hero> after = MainUI->m_Hero;
    if (after->m_iRank == before->m_iRank) return;

    RankUpNewGuideButton->Skip();
    if (const auto popUp = TheWindows().ShowWindow<UIHeroRankUp>(ShowWindowParam::eMask))
        popUp->Init(*before, *after, {});
    ThePlayer().fnUpdateUI();
}

void UIHeroDataGem::DestroySFXObject() {
    EquipRankUpSFX->setActive(false);
    for (const Ref<SceneObject>& effect : std::exchange(DestroySFXList, {}))
        if (effect) effect->destroy();
}
