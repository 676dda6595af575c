#include "game/ui/screens/menu/mail/UIMailBox.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/messages/Mail.h"
#include "game/model/player/MainPlayer.h"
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

    MainPlayer& player = ThePlayer();
    if (!player.MailList.empty()) player.UpdateHintColor(HintType::eMail, concat(player.MailList.size()));
    UIMail::RefreshBadge();
}

void UIMailBox::getUImailList() {
    int roomForAttachments = TheTables().GetSettingInt("MailBoxMaxAmount", INT32_MAX);
    m_mailList.clear();
    for (const Ref<Mail>& mail : ThePlayer().MailList)
        if (mail->ItemList.empty() || (mail->hasreward() && roomForAttachments-- > 0)) m_mailList.add(mail);
    MainPlayer::sortMail(m_mailList);
}

void UIMailBox::RefreshUI() {
    getUImailList();
    WrapContent->ShowEntries(m_mailList.size(), {this, &UIMailBox::FillRow});
    scrollBar->Reposition();
    allAttach->setUsable(m_mailList.findIf([](const Ref<Mail>& mail) { return mail->hasreward(); }));

    // A new day draws it several times, whether the player has answered or not.
    if (ThePlayer().MailList.empty() && !std::exchange(m_hasToldEmpty, true))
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
    ThePlayer().ReadMail(mail, OrListAnew({this, [this, mail] { openmail(mail); }}));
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
    ThePlayer().TakeAttachments(
        ids, {this, [this](const List<Ref<Item>>& items) { UIMail::ShowReward(items, {this, &UIMailBox::RefreshUI}); }},
        OrListAnew());
}

Completion UIMailBox::OrListAnew(const Action& then) {
    const auto listAnew = [this](const std::string&) { ThePlayer().LoadMailBox({this, &UIMailBox::RefreshUI}); };
    return WhileConnecting({then, {this, listAnew}});
}
