#pragma once
#include "game/ui/framework/CUIWindow.h"

class Mail;
class UIInfiniteScrollBar;
class UIWrapContent;

/// The list of the player's mails, with a button that takes all their attachments.
class UIMailBox : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Mail/UIMailBox";

    void Initialize() override;
    void RefreshUI() override;

    Ref<UIWrapContent> WrapContent;
    Ref<UIInfiniteScrollBar> scrollBar;
    Ref<Button> allAttach;

private:
    static const Type description;

    /// Picks the mails to show: of those with attachments only as many as the setting "MailBoxMaxAmount" allows.
    void getUImailList();
    void FillRow(SceneObject& row, int index);

    void OnMailTapped(const Ref<Mail>& mail);
    void openmail(const Ref<Mail>& mail);
    void OnAllAttch();
    /// For a request about the listed mails. A refusal lists them anew, since one may have expired.
    Completion OrListAnew(const Action& then = {});

    List<Ref<Mail>> m_mailList;
    bool m_hasToldEmpty = false;
};
