#include "game/ui/screens/store/gifts/UIBlock_Gift.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/EndsInText.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/quests/LevelGift.h"
#include "game/model/store/VipDailyInfo.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/screens/store/OfferPicture.h"
#include "game/ui/screens/store/gifts/LevelGiftOffer.h"
#include "game/ui/screens/store/gifts/UILimitGift.h"

DESCRIBE(UIBlock_Gift, m_Lb_Name, m_Lb_Price, m_Label_Time, m_Label_Days, m_Texture, m_Button, m_itemlist, Offer,
         ("private"), m_pack, m_waitsItsTurn, m_nextRefresh)

namespace {

std::string DailyDaysText(int dailyPack) {
    const Ref<VipDailyInfo> running = The<PlayerVip>().VipDailyGift.valueOr(dailyPack);
    const int days = running ? running->CanRewardDay() : 0;
    return days > 0 ? FillText("UI61045", {{"%days", days}}) : Translations::text("UI61049");
}

} // namespace

void UIBlock_Gift::Show(const Ref<LevelGift>& pack, bool waitsItsTurn) {
    m_pack = pack;
    m_waitsItsTurn = waitsItsTurn;
    m_Lb_Name->setKey(pack->TitleID);
    m_Texture->Show(pack->InventoryIcon);
    const bool paysDaily = pack->DailyReward > 0;
    m_Label_Days->setText(paysDaily ? DailyDaysText(pack->DailyReward) : "");
    m_itemlist->ShowItems(paysDaily ? List<Ref<Item>>() : LevelGiftOffer::Rewards(*pack));
    ShowState();
}

std::string_view UIBlock_Gift::Hindrance() const {
    if (m_pack->IsBoughtUp()) return "UI61055";
    if (m_pack->HasEnded()) return "UI20835";
    return m_waitsItsTurn ? "UI61044" : "";
}

void UIBlock_Gift::update() {
    if (m_pack && Clocks::real() >= m_nextRefresh) ShowState();
}

void UIBlock_Gift::ShowState() {
    m_nextRefresh = Clocks::real() + 1;
    if (m_pack->HasEnded()) m_pack->isLimit = true;
    m_Lb_Price->setText(PriceText());
    Offer->setSprite(Hindrance().empty() ? "button_primary" : "button_primary_disabled");
    m_Label_Time->setText(TimeText());
}

std::string UIBlock_Gift::PriceText() const {
    if (m_pack->IsBoughtUp()) return Translations::text("UI20702");
    if (m_pack->HasEnded()) return Translations::text("UI530001");
    return m_waitsItsTurn ? Translations::text("UI20701") : LevelGiftOffer::PriceText(*m_pack);
}

std::string UIBlock_Gift::TimeText() const {
    if (m_pack->page == UILimitGift::counted && !m_pack->TipID.empty())
        return replaceAll(replaceAll(m_pack->TipID, "%amount", concat(m_pack->Amount - m_pack->ServerAmount)), "%total",
                          concat(m_pack->Amount));
    constexpr int daysAsGoodAsEndless = 100;
    const TimeSpan left = LevelGiftOffer::TimeLeft(*m_pack);
    if (m_pack->isUnLimit || left.days() >= daysAsGoodAsEndless) return Translations::text("UI420003");
    if (m_pack->HasEnded()) return Translations::text("UI20835");
    return EndsInText(left);
}
