#include "game/ui/screens/menu/mail/UIMailBox.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/messages/Mail.h"
#include "game/model/player/PlayerHints.h"
#include "game/model/player/PlayerMessages.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/menu/mail/MailSlot.h"
#include "game/ui/screens/menu/mail/UIMail.h"

DESCRIBE(UIMailBox, WrapContent, scrollBar, allAttach, ("private"), m_mailList, m_hasToldEmpty)

void UIMailBox::Initialize() {
    allAttach->onClick += {this, &UIMailBox::OnAllAttch};
    onClose += UIMail::RefreshBadge;
    RefreshUI();

    if (!The<PlayerMessages>().MailList.empty())
        The<PlayerHints>().UpdateHintColor(HintType::eMail, concat(The<PlayerMessages>().MailList.size()));
    UIMail::RefreshBadge();
}

void UIMailBox::getUImailList() {
    int roomForAttachments = TheTables().GetSettingInt("MailBoxMaxAmount", INT32_MAX);
    m_mailList.clear();
    for (const Ref<Mail>& mail : The<PlayerMessages>().MailList)
        if (mail->ItemList.empty() || (mail->hasreward() && roomForAttachments-- > 0)) m_mailList.add(mail);
    PlayerMessages::sortMail(m_mailList);
}

void UIMailBox::RefreshUI() {
    getUImailList();
    WrapContent->ShowEntries(m_mailList.size(), {this, &UIMailBox::FillRow});
    scrollBar->Reposition();
    allAttach->setUsable(m_mailList.findIf([](const Ref<Mail>& mail) { return mail->hasreward(); }));

    // A new day draws it several times, whether the player has answered or not.
    if (The<PlayerMessages>().MailList.empty() && !std::exchange(m_hasToldEmpty, true))
        Tell(Translations::text("UI120009"), {this, &UIMailBox::OnClose});
}

void UIMailBox::FillRow(SceneObject& row, int index) {
    const Ref<MailSlot> slot = row.get<MailSlot>();
    const Ref<Mail> mail = m_mailList[index];
    slot->Init(*mail);
    slot->button->onClick.set({this, [this, mail] { OnMailTapped(mail); }});
}

void UIMailBox::OnMailTapped(const Ref<Mail>& mail) {
    if (mail->isRead) return openmail(mail);
    The<PlayerMessages>().ReadMail(mail, OrListAnew({this, [this, mail] { openmail(mail); }}));
}

void UIMailBox::openmail(const Ref<Mail>& mail) {
    using enum ShowWindowParam;
    const Ref<UIMail> window = TheWindows().ShowWindow<UIMail>(ePage);
    if (!window) return;
    window->Init(mail);
    window->onClose += {this, &UIMailBox::RefreshUI};
    Hide();
}

void UIMailBox::OnAllAttch() {
    List<int> ids;
    for (const Ref<Mail>& mail : m_mailList)
        if (mail->hasreward()) ids.add(mail->MailIndex);
    if (ids.empty()) return;
    The<PlayerMessages>().TakeAttachments(
        ids, {this, [this](const List<Ref<Item>>& items) { UIMail::ShowReward(items, {this, &UIMailBox::RefreshUI}); }},
        OrListAnew());
}

Completion UIMailBox::OrListAnew(const Action& then) {
    const auto listAnew = [this](const std::string&) {
        The<PlayerMessages>().LoadMailBox({this, &UIMailBox::RefreshUI});
    };
    return WhileConnecting({then, {this, listAnew}});
}
