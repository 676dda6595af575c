#include "game/ui/screens/chat/UIGuildTalk.h"

#include "engine/widgets/Widgets.h"
#include "game/foundation/text/WithoutMarkup.h"
#include "game/model/guild/GuildManager.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/guild/souls/SoulAskButton.h"

DESCRIBE(UIGuildTalk_2)
DESCRIBE(UIGuildTalk, _top_Post, _Top_Talk, ("private"), tooFastClickTop)

void UIGuildTalk_2::Initialize() {
    _grid->Rows->LefttoRight(true);
    TalkWindow::Initialize();
}

void UIGuildTalk::Initialize() {
    _request->onWaitOver += {this, &UIGuildTalk::refreshMarketTime};
    TalkWindow::Initialize();
}

void UIGuildTalk::SendFreeLine(const std::string& text) { ConfirmLine(Translations::text("UI260007"), text); }

void UIGuildTalk::FollowChannel() {
    SetPost();
    TalkWindow::FollowChannel();
    if (tooFastClickTop) return;
    Talk().GetTalk(false, channel == Channel::guild);
    run(PauseBetweenPolls());
}

Routine UIGuildTalk::PauseBetweenPolls() {
    tooFastClickTop = true;
    co_await seconds(5);
    tooFastClickTop = false;
}

void UIGuildTalk::SetPost() {
    const Guild& guild = *TheGuild().GuildInfor;
    _top_Post->setActive(guild.postguild != 0);
    _Top_Talk->setText(Translations::text("UI20604") + WithoutMarkup(guild.post));
}

void UIGuildTalk::refreshMarketTime() {
    Talk().SetOwnRequest({});
    _Create_TalkList(true);
}
