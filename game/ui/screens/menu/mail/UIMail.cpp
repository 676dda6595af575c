#include "game/ui/screens/menu/mail/UIMail.h"

#include "engine/scene/Instantiate.h"
#include "engine/widgets/Widgets.h"
#include "engine/widgets/layout/TableLayout.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/model/messages/Mail.h"
#include "game/model/player/PlayerMessages.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/CurrencySlot.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UIMail, Title, Text, scrollView, Body, currencyWidget, itemWidget, OKBtn, OKText, ("private"), mail)

void UIMail::Initialize() {
    OKBtn->onClick += {this, &UIMail::OnokBtn};
    onClose += RefreshBadge;
}

void UIMail::Init(const Ref<Mail>& shownMail) {
    mail = shownMail;
    Title->setText(pathString(CommonData::GetLanguageString(mail->Title)));
    Text->setText(pathString(CommonData::GetLanguageString(mail->Context)));
    OKText->setKey(mail->isAttachmentGot ? "UI10002" : "UI100004");
    for (const Ref<Item>& item : mail->Attachments()) AddAttachment(item);
    setWidget();
}

void UIMail::AddAttachment(const Ref<Item>& item) {
    if (item->Type == ItemType::None) {
        instantiate(CurrencySlot::Path, &currencyWidget->object())->get<CurrencySlot>()->Init(item);
        return;
    }
    const Ref<ItemSlot> cell = ItemSlot::Create(&itemWidget->object());
    cell->SetItem(item);
    cell->object().setLocalScale(Vec3::one * 0.85f);
}

void UIMail::setWidget() {
    for (const Ref<GridLayout>& grid : {currencyWidget, itemWidget})
        grid->object().setActive(!grid->object().children().empty());
    Body->arrange();
    scrollView->scrollToStart();
    scrollView->setEnabled(scrollView->overflows());
}

void UIMail::OnokBtn() {
    if (mail->isAttachmentGot) return OnClose();
    The<PlayerMessages>().TakeAttachment(
        mail->MailIndex, {this, [this](const List<Ref<Item>>& items) { ShowReward(items, {this, &UIMail::OnClose}); }},
        WhileConnecting());
}

void UIMail::ShowReward(const List<Ref<Item>>& items, const Action& onClosed) {
    TheWindows().ShowRewardDialog("", Translations::text("UI120010"), items, true, onClosed);
    RefreshBadge();
}

void UIMail::RefreshBadge() { TheWindows().UpdateHintUI(HintType::eMail); }

std::string UIMail::pathString(std::string_view text) {
    std::string result;
    bool isMarked = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (checkColorma(text, i)) {
            result += "[-]";
            isMarked = true;
        }
        result += text[i];
        if (text[i] == ']' && !isMarked) result += "[333333]";
    }
    return result + "[-]";
}

bool UIMail::checkColorma(std::string_view text, std::size_t position) {
    const std::string_view mark = text.substr(std::min(position, text.size()), 8);
    return mark.size() == 8 && mark.front() == '[' && mark.back() == ']' &&
           mark.find_first_not_of("0123456789abcdefABCDEF", 1) == 7;
}
