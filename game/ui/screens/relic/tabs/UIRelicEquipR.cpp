#include "game/ui/screens/relic/tabs/UIRelicEquipR.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/relics/RelicStock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/ShowGrid.h"
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/relic/RelicLooks.h"
#include "game/ui/screens/relic/UIRelic.h"
#include "game/ui/screens/relic/tabs/UIRelicBreak.h"
#include "game/ui/screens/relic/tabs/UIRelicEquip.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIRelicEquipR, r_Wrap, scrollBar, Nothing, OneClickEquip, OneClickBreak, ("private"), m_UIRelic, RelicList,
         newGuideOneClickEquip)

void UIRelicEquipR::whenCreated() {
    m_UIRelic = object().getAbove<UIRelic>();
    OneClickEquip->onClick += {this, &UIRelicEquipR::onOneEquip};
    OneClickBreak->onClick += {this, &UIRelicEquipR::onOneBreak};
    newGuideOneClickEquip = NewGuideButton::AddNewGuideButton(OneClickEquip->object(), "Button", "UIRelicEquipR",
                                                              "AutoEquip", nullptr, false);
}

void UIRelicEquipR::Init() {
    RelicList.clear();
    for (const Ref<Item>& stack : RelicStock::Stacks()) RelicList.append(List<Ref<Item>>(stack->Amount, stack));
    Nothing->setActive(RelicList.empty());
    OneClickEquip->setUsable(!RelicStock::Improvements().empty());
    ShowGrid(*r_Wrap, RelicList.size(),
             {this, [this](SceneObject& cell, int index) { ShowCell(*cell.get<ItemSlot>(), RelicList[index]); }});
    scrollBar->Reposition();
}

void UIRelicEquipR::ShowCell(ItemSlot& cell, const Ref<Item>& item) {
    cell.SetItem(item, false, ItemSlotType::Info);
    cell.object().get<Button>()->onClick.set({this, [this, item] { onClick(item); }});
    NewGuideButton::AddNewGuideButton(cell.object(), "Item", "UIRelic", item->ID);
}

void UIRelicEquipR::onClick(const Ref<Item>& item) {
    if (const auto popUp = TheWindows().ShowWindow<UIRelicEquip>(ShowWindowParam::eMask)) {
        popUp->Init(item);
        popUp->onChanged = {this, &UIRelicEquipR::OnBagChanged};
    }
}

void UIRelicEquipR::onOneBreak() {
    if (const auto popUp = TheWindows().ShowWindow<UIRelicBreak>(ShowWindowParam::eMask))
        popUp->onChanged = {this, &UIRelicEquipR::OnBagChanged};
}

void UIRelicEquipR::OnBagChanged() {
    Init();
    m_UIRelic->Refresh();
}

void UIRelicEquipR::onOneEquip() {
    m_UIRelic->oneEquip({this, [this, power = SharedPowerWatch()] {
                             Init();
                             newGuideOneClickEquip->Next();
                             power.ShowChange();
                         }});
}
