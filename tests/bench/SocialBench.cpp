#include "game/ui/screens/chat/UIGuildTalk.h"
#include "game/ui/screens/guild/hall/UIGuild.h"
#include "game/ui/screens/guild/mercenaries/UIGuildMercenary.h"
#include "game/ui/screens/guild/office/UIGuildManager.h"
#include "game/ui/screens/rankings/UIRanking_2.h"
#include "tests/bench/WindowBudgets.h"
#include "tests/support/social/SocialTest.h"

namespace {

using SocialBench = WithWindowBudgets<SocialTest>;

TEST_F(SocialBench, TheWindowsWithAFullChatLog) {
    become("Aurora", {concat("guild ", lionheart, " 1")});
    for (int line = 0; line < 70; ++line) server.order(concat("say 900001 world Line ", line));
    waitForPoll();
    for (const std::string_view path :
         {UIGuildTalk_2::Path, UIRanking_2::Path, UIGuild::Path, UIGuildManager::Path, UIGuildMercenary::Path})
        measureWindow(path);
}

} // namespace
