#include "game/ui/screens/heroes/sources/UIHeroSoulItemApproach.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/sources/UIHeroApproach.h"

DESCRIBE(UIHeroSoulItemApproach, UIApproach, ItemName, ItemAmount, ItemIcon, ItemFrame, ("private"), m_Item,
         m_iMaxAmount)

void UIHeroSoulItemApproach::Open(int neededAmount, int itemID) {
    const Ref<Item> held = ThePlayer().GetItemByID(itemID);
    if (const auto popUp = TheWindows().ShowWindow<UIHeroSoulItemApproach>(ShowWindowParam::eMask))
        popUp->Init(neededAmount, held ? held : make<Item>(itemID, 0));
}

void UIHeroSoulItemApproach::Init(int neededAmount, const Ref<Item>& item) {
    m_Item = item;
    m_iMaxAmount = neededAmount;
    ItemName->setText(item->ColorName());
    HeroViews::ShowItem(*item, *ItemIcon, *ItemFrame);
    Refresh();
    // A stage's sweep then counts towards that amount.
    UIApproach->Init(make<Item>(item->ID, neededAmount), {this, &UIHeroSoulItemApproach::Hide});
    onShow += {this, &UIHeroSoulItemApproach::Refresh};
}

void UIHeroSoulItemApproach::Refresh() {
    const int held = ThePlayer().GetItemAmountByID(m_Item->ID);
    ItemAmount->setText(FillText("UI80034", {{"%amount", held}, {"%cost", m_iMaxAmount}}));
}
