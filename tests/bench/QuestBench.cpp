#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/quests/activities/UIActivity.h"
#include "game/ui/screens/quests/activities/UIActivityRanking.h"
#include "game/ui/screens/quests/activities/UIActivityShop.h"
#include "game/ui/screens/quests/gifts/LuckyGodUI.h"
#include "game/ui/screens/quests/gifts/UIFreeStamina.h"
#include "game/ui/screens/quests/gifts/UITraceBack.h"
#include "game/ui/screens/quests/list/UIQuest.h"
#include "game/ui/screens/quests/signin/UILoginGift.h"
#include "tests/bench/WindowBudgets.h"
#include "tests/support/quests/QuestTest.h"

namespace {

using QuestBench = WithWindowBudgets<QuestTest>;

TEST_F(QuestBench, TheWindows) {
    begin({"veteran", "comeback", "set today.signIn.FirstLogin 1", "populate"});
    for (const std::string_view path :
         {UIQuest::Path, UIActivity::Path, UIActivityShop::Path, UILoginGift::Path, LuckyGodUI::Path, UITraceBack::Path,
          UIFreeStamina::Path, UIActivityRanking::Path})
        measureWindow(path);
    measureWindow("UINewGuideGift", [] { ScreenLinks::NewcomerGifts.Open(ShowWindowParam::ePage, 0, Ref<Texture>()); });
    measureWindow("UIActivityQuest", [] { CUIManager::showActivityQuestUI(1001, 0); });
}

} // namespace
