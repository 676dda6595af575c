#include "game/ui/screens/quests/signin/UILogindGiftItem.h"

#include "engine/animation/PoseTweens.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/rules/SignInRules.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UILogindGiftItem, _itemslot, _main_Btn, Day, _vip_rate1, _vip, _today_Icon, _lostday_Icon, _finish,
         _finish_item)

namespace {

using DayLook = UILogindGiftItem::loginstate;

DayLook LookOfDay(int dayState, bool isToCome) {
    if (!SignInRules::IsSigned(dayState)) return dayState == 0 && isToCome ? DayLook::NotIn : DayLook::NotLogin;
    return dayState < SignInRules::signedWithoutVip ? DayLook::Signin : DayLook::TodaySignin;
}

/// Empty for a rate that has no text.
std::string VipShareText(int vip, int rate) {
    constexpr const char* keys[] = {"UI110004", "UI110005",  "UI110006",  "UI110007", "UI110008",
                                    "UI110009", "UI1100010", "UI1100011", "UI1100012"};
    constexpr int leastRate = 2, mostRate = 10;
    return rate >= leastRate && rate <= mostRate ? FillText(keys[rate - leastRate], {{"%number", vip}}) : "";
}

} // namespace

void UILogindGiftItem::Setting(const PlayerSignIn::DailyGift& gift, int dayState, int today, const Action& onTapped) {
    const int day = gift.at("Date"), vip = gift.at("VIP");
    const DayLook look = LookOfDay(dayState, day > today);
    const bool isSigned = look == DayLook::Signin || look == DayLook::TodaySignin;
    _itemslot->SetItem(make<Item>(gift.at("Gift"), gift.at("Count")), false, ItemSlotType::None, true);
    _main_Btn->onClick.set(onTapped);
    Day->setText(concat(day));
    _today_Icon->setActive(day == today);
    _lostday_Icon->setActive(look == DayLook::NotLogin && day != today);
    _finish->setActive(isSigned);
    _finish_item->object().setActive(isSigned);
    _vip->setActive(vip > 0 && look != DayLook::Signin);
    _vip_rate1->setText(VipShareText(vip, gift.at("VIPAdditionGiftRate")));
}

void UILogindGiftItem::Stamp(const Action& then) {
    _finish_item->finished.set(then);
    _finish_item->restart();
}
