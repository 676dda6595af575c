#include "game/model/special/MineManager.h"
#include "game/model/special/NationalWarsManager.h"
#include "game/ui/screens/special/mines/UIRunesWar.h"
#include "game/ui/screens/special/mines/UIRunesWorldWar.h"
#include "game/ui/screens/special/wars/UINationalWars.h"
#include "game/ui/screens/special/wars/UINationalWarsOverView.h"
#include "game/ui/screens/special/wars/UINationalWarsReward.h"
#include "tests/game/ui/screens/special/RealmTest.h"
#include "tests/support/Measure.h"

namespace {

using RealmBench = RealmTest;

TEST_F(RealmBench, TheWindowsOfTheMinesAndTheWars) {
    player.mineManager->RefreshMineWorld({}, false);
    player.nationalWarsManager->GetNationaWarsData({});
    settle();
    for (const std::string_view path : {UIRunesWar::Path, UIRunesWorldWar::Path, UINationalWars::Path,
                                        UINationalWarsOverView::Path, UINationalWarsReward::Path}) {
        const auto openAndDrop = [&] {
            const Ref<SceneObject> window = windows.ShowWindow(path, ShowWindowParam::eMask);
            frame();
            window->destroyNow();
        };
        openAndDrop();
        reportBudget(concat("opening and destroying ", fileNameOf(path)), millisecondsOf(openAndDrop), 5);
    }
}

} // namespace
