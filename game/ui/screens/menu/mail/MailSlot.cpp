#include "game/ui/screens/menu/mail/MailSlot.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/messages/Mail.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(MailSlot, button, BG, icon, title, senderName, sendTime, endDayLabel, newSprite, readedLabel, timegrid,
         strikingColor, plainColor)

void MailSlot::Init(const Mail& mail) {
    const std::string iconName = mail.IconName.empty() ? "ID_icon_p55" : mail.IconName;
    icon->setTexture(LoadIcon(iconName));
    title->setText(pathString(CommonData::GetLanguageString(mail.Title)));
    senderName->setText(CUIManager::ParseUIContentTag(CommonData::GetLanguageString(mail.SenderID)));

    newSprite->setActive(!mail.isRead);
    readedLabel->setActive(mail.isRead);
    BG->setColor(mail.isRead && mail.ItemList.empty() ? plainColor : strikingColor);

    sendTime->setText(mail.SendTime.format("yyyy/MM/dd"));
    endDayLabel->object().setActive(mail.hasEndTime);
    endDayLabel->setText(FillText("UI120024", {{"%day", mail.DaysLeft(ServerClock::ServerUtcTime())}}));
    timegrid->arrange();
}

std::string MailSlot::pathString(std::string_view text) {
    constexpr std::string_view titleColor = "[FFFAAA]";
    std::string result(titleColor);
    bool isMarkOpen = false;
    for (const char character : text) {
        if (character == '[' && !isMarkOpen) result += "[-]";
        if (character == '[') isMarkOpen = !isMarkOpen;
        result += character;
        if (character == ']' && !isMarkOpen) result += titleColor;
    }
    return result + "[-]";
}
