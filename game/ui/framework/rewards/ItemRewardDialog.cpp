#include "game/ui/framework/rewards/ItemRewardDialog.h"

#include "engine/device/Device.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/RealTimePlayback.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/framework/rewards/RewardItem.h"

DESCRIBE(ItemRewardDialog, OKBtn, OKText, Title, WrapContent_S, WrapContent_B, scrollpanel, plusSprite,
         RuvoCardGameObject, animatorRuvo, lb_CardInfo, lb_CardNo, lb_CardPW, btn_CardNo, btn_CardPW)

void ItemRewardDialog::Initialize() {
    OKBtn->onClick += {this, &ItemRewardDialog::OnClose};
    if (Clocks::scaled.speed == 0) run(RealTimePlayback::sUnscale(object(), {}, nullptr));
}

void ItemRewardDialog::SetFrame(const std::string& ok, const std::string& title, const Action& onOK) {
    if (onOK) onClose += onOK;
    OKText->setText(ok.empty() ? Translations::text("LS7") : ok);
    Title->setText(title.empty() ? Translations::text("UI3010") : title);
}

void ItemRewardDialog::Init(const std::string& ok, const std::string& title, const List<Ref<Item>>& itemlist,
                            const Action& onOK, bool isblack) {
    SetFrame(ok, title, onOK);
    const bool isPair = isblack && itemlist.size() == 2;
    const bool scrolls = itemlist.size() > WrapContent_S->object().children().size();
    plusSprite->object().setActive(isPair);
    WrapContent_S->object().setActive(!scrolls);
    scrollpanel->object().setActive(scrolls);
    if (!scrolls) return SetSmallData(isPair ? List<Ref<Item>>{itemlist[0], nullptr, itemlist[1]} : itemlist);
    WrapContent_B->ShowEntries(
        itemlist.size(), {this, [itemlist](SceneObject& row, int i) { row.get<RewardItem>()->init(itemlist[i]); }});
}

void ItemRewardDialog::SetSmallData(const List<Ref<Item>>& places) {
    const List<Ref<SceneObject>>& rows = WrapContent_S->object().children();
    for (int i = 0; i < rows.size(); ++i) {
        rows[i]->setActive(places.hasIndex(i));
        if (places.hasIndex(i) && places[i]) rows[i]->get<RewardItem>()->init(places[i]);
    }
    WrapContent_S->arrange();
}

void ItemRewardDialog::InitRuvoCard(const std::string& ok, const std::string& title, const Action& onOK, int cardMoney,
                                    const std::string& cardNO, const std::string& cardPW) {
    SetFrame(ok, title, onOK);
    RuvoCardGameObject->setActive(true);
    animatorRuvo->restart();
    lb_CardInfo->setText(FillText("UI410012", {{"%num", cardMoney}}));
    lb_CardNo->setText(cardNO);
    lb_CardPW->setText(cardPW);
    btn_CardNo->onClick.set({this, [cardNO] { Device::setClipboard(cardNO); }});
    btn_CardPW->onClick.set({this, [cardPW] { Device::setClipboard(cardPW); }});
}
