#include "game/ui/screens/guild/drops/DropQueueWindow.h"

#include "engine/widgets/text/Translations.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/player/PlayerGuildCounters.h"
#include "game/session/Prompts.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(DropQueueWindow)

void DropQueueWindow::Apply(const std::string& itemID) {
    if (The<PlayerGuildCounters>().guildgiftcount >= TheGuild().GuildInfor->giftcount)
        return TheWindows().ShowAlertKey("UI20808");
    const bool changes = The<PlayerGuildCounters>().guildgiftitem != GuildDrop::none;
    const auto send = [=, this] {
        const auto request = changes ? GuildDrops::ChangeQueue : GuildDrops::JoinQueue;
        request(itemID, {this, &DropQueueWindow::OnDropChanged}, WhileConnecting());
    };
    TheWindows().ShowDialog("", "", changes ? Translations::text("UI20811") : "",
                            Translations::text(changes ? "UI20810" : "UI20774"), {this, send});
}

void DropQueueWindow::Leave(const std::string& itemID) {
    const auto send = [this, itemID] {
        GuildDrops::LeaveQueue(itemID, {this, &DropQueueWindow::OnDropChanged}, {this, &DropQueueWindow::OnOutdated},
                               WhileConnecting({this, &DropQueueWindow::OnLeft}));
    };
    Ask(Translations::text("UI20773"), {this, send});
}
