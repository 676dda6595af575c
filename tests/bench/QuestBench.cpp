#include "game/ui/screens/quests/activities/UIActivity.h"
#include "game/ui/screens/quests/activities/UIActivityShop.h"
#include "game/ui/screens/quests/gifts/LuckyGodUI.h"
#include "game/ui/screens/quests/gifts/UITraceBack.h"
#include "game/ui/screens/quests/list/UIQuest.h"
#include "game/ui/screens/quests/signin/UILoginGift.h"
#include "tests/support/Measure.h"
#include "tests/support/quests/QuestTest.h"

namespace {

using QuestBench = QuestTest;

TEST_F(QuestBench, TheWindows) {
    begin({"veteran", "comeback", "set today.signIn.FirstLogin 1"});
    const auto measure = [this](std::string_view name, auto open) {
        const auto openAndDrop = [&] {
            EXPECT_TRUE(open());
            frame();
            windows.CloseLastWindow();
            frame();
        };
        openAndDrop();
        reportBudget(concat("opening and destroying ", name), millisecondsOf(openAndDrop), 5);
        open();
        rest();
        reportBudget("a frame of it, idle", millisecondsOf([this] { frame(); }, 101), 0.2);
        back();
    };
    for (const std::string_view path : {UIQuest::Path, UIActivity::Path, UIActivityShop::Path, UILoginGift::Path,
                                        LuckyGodUI::Path, UITraceBack::Path})
        measure(fileNameOf(path), [&] { return windows.ShowWindow(path, ShowWindowParam::eMask); });
    measure("UIActivityQuest", [] { return CUIManager::showActivityQuestUI(1001, 0); });
}

} // namespace
