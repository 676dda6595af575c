#include "game/ui/screens/chat/TalkRows.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/foundation/text/WithoutMarkup.h"
#include "game/model/guild/Guild.h"
#include "game/model/items/Item.h"
#include "game/model/messages/TalkManager.h"
#include "game/model/player/Player.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/chat/TalkTexts.h"
#include "game/ui/screens/guild/souls/SoulGift.h"
#include "game/ui/screens/rankings/PlayerPlate.h"

DESCRIBE(UIGuildTalkSlot, _text, ("optional"), _time, _name_Text, _beg_Btn, Plate, _rank1, _rank2, _wingObject, _vip_Go,
         _vip_left, _vip_right, _chip_UI, _request_UI, _tip_UI, _main_Item, _chipname, _amount_Text, _givechip_Name,
         _chip_Count, _tip_Btn, _tipclose_Btn)
DESCRIBE(TalkPrefab, ("optional"), TextSlot, LeftSlot, RightSlot, PostSlot)
DESCRIBE(UITalkLobby, lsLable)

void UIGuildTalkSlot::SettingUI(const TalkData& entry, const Action& onGive) {
    Plate->Show(entry.Name, entry.Level, entry.Icon);
    _wingObject->setActive(entry.WingID >= 1);
    _rank1->setActive(entry.State == GuildMember::leaderPost);
    _rank2->setActive(entry.State == GuildMember::officerPost);
    ShowVip(entry.Vip);
    _time->setText(TalkTexts::Elapsed(entry.TalkTime));

    const bool isRequest = entry.Type == TalkData::soulRequest;
    _chip_UI->setActive(isRequest);
    _text->object().setActive(!isRequest);
    _text->setText(entry.IsSystemLine() ? entry.TalkText : TheTables().CheckBanText(WithoutMarkup(entry.TalkText)));
    if (isRequest) ShowRequest(entry);
    OfferGiving(entry, onGive);
}

void UIGuildTalkSlot::ShowVip(int level) {
    constexpr std::string_view vipname = "ID_top_p18_";
    _vip_Go->setActive(level != 0);
    _vip_left->setSprite(concat(vipname, level >= 10 ? level / 10 : level));
    _vip_right->setSprite(concat(vipname, level % 10));
    _vip_right->object().setActive(level >= 10);
}

void UIGuildTalkSlot::ShowRequest(const TalkData& entry) {
    const Ref<Item> soul = make<Item>(entry.Gift);
    _main_Item->SetItem(soul, true, ItemSlotType::Info);
    _chipname->setText(FillText("UI20827", {{"%name", WithoutMarkup(entry.Name)}}) + soul->Name);
    _amount_Text->setText(SoulGift::OwnedText(*soul));
    _request_UI->setActive(entry.IsOpenRequest());
    _givechip_Name->setText(entry.IsOpenRequest() ? "" : TalkTexts::Served(entry, entry.Name));

    _tip_UI->setActive(false);
    _tipclose_Btn->onClick.set({this, [this] { _tip_UI->setActive(false); }});
    _tip_Btn->onClick.set({this, [this] {
                               _chip_Count->setText(SoulGift::GiftsTodayText());
                               _tip_UI->setActive(true);
                           }});
}

void UIGuildTalkSlot::OfferGiving(const TalkData& entry, const Action& onGive) {
    _beg_Btn->object().setActive(entry.IsOpenRequest() && !entry.IsKnownToHaveExpired &&
                                 entry.AccountID != ThePlayer().AccountID());
    _beg_Btn->onClick.set(onGive);
}

void UIGuildTalkSlot::SettingUISimple(const TalkData& entry, const Action& onGive) {
    _text->setText(TalkTexts::WindowLine(entry));
    OfferGiving(entry, onGive);
    const float room = object().get<Widget>()->size().x - 24;
    _text->setWidth(_beg_Btn->object().isSwitchedOn() ? room - 96 : room);
}

void UIGuildTalkSlot::SettingPostUI(const TalkData& entry) {
    _name_Text->setText(entry.Name);
    _time->setText(TalkTexts::Elapsed(entry.TalkTime));
    _text->setText(entry.TalkText);
}

void TalkPrefab::SettingUI(const TalkData& entry, const Action& onGive) {
    if (TextSlot) return TextSlot->SettingUISimple(entry, onGive);
    const bool isPost = entry.Type == TalkData::post;
    const auto shown = isPost ? PostSlot : entry.AccountID == ThePlayer().AccountID() ? RightSlot : LeftSlot;
    for (const Ref<UIGuildTalkSlot>& slot : {LeftSlot, RightSlot, PostSlot}) slot->object().setActive(slot == shown);
    if (isPost) shown->SettingPostUI(entry);
    else shown->SettingUI(entry, onGive);
}

void UITalkLobby::setAllInfo() {
    const TalkManager::Lines& lines = ThePlayer().TalkInformation->TempTalkList;
    for (int i = 0; i < lsLable.size(); ++i)
        lsLable[i]->setText(lines.hasIndex(i) ? TalkTexts::TickerLine(*lines[i]) : "");
}
