#include "game/ui/screens/quests/signin/UILoginCost.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UILoginCost, _item_Father, _date_Count, _gem, _click_Btn)

void UILoginCost::Open(const PlayerSignIn::DailyGift& gift, int price, const Action& onAgreed) {
    using enum ShowWindowParam;
    const auto window = TheWindows().ShowWindow<UILoginCost>(eFramedPage);
    if (!window) return;
    window->_item_Father->SetItem(make<Item>(gift.at("Gift"), gift.at("Count")), true, ItemSlotType::None, true);
    window->_date_Count->setText(FillText("UI110018", {{"%day", gift.at("Date")}}));
    window->_gem->setText(concat('x', price));
    window->_click_Btn->onClick += {window, [window = window.get(), onAgreed] {
                                        window->OnClose();
                                        onAgreed();
                                    }};
}
