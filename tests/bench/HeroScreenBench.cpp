#include "engine/render/Camera.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/ui/screens/heroes/exp/UIHeroEXP.h"
#include "game/ui/screens/heroes/list/UIHeroView.h"
#include "tests/game/ui/screens/heroes/HeroDetailTest.h"
#include "tests/support/Measure.h"

namespace {

class HeroScreenBench : public HeroDetailTest {
protected:
    /// The sample's heroes again and again, under new ids.
    void growAlbumTo(int count) {
        const List<int> ids = TheTables().mHeroStarGrowTable.GetIDList();
        for (int n = player.Heros->GetHeroAmount(); n < count; ++n) {
            const Ref<Hero> copy = make<Hero>(ids[n % ids.size()], 1 + n % 7, 1 + n % 40, 1 + n % 9);
            copy->RefreshPower();
            player.Heros->m_Album[900000 + n] = copy;
        }
    }
    void reportIdleFrame() {
        rest();
        const Ref<Camera> camera = windows.GetUICamera()->get<Camera>();
        DrawList draws;
        const auto drawnFrame = [&] {
            frame();
            camera->gather(draws);
        };
        reportBudget("a frame of it, idle", millisecondsOf(drawnFrame, 101), 0.2);
    }
};

TEST_F(HeroScreenBench, TheList) {
    begin();
    growAlbumTo(300);
    List<double> times;
    for (int run = 0; run < 21; ++run) {
        windows.CloseLastWindow();
        frame();
        times.add(millisecondsOf([this] { windows.ShowWindow<UIHeroView>(ShowWindowParam::eMask); }, 1));
    }
    ASSERT_EQ(The<PlayerHeroes>().HeroShowList.size(), 300);
    std::ranges::sort(times);
    reportBudget("opening the list of 300 heroes", times[10], 5);
    reportIdleFrame();
}

TEST_F(HeroScreenBench, TheDetailsAndAPotion) {
    openDetails({"veteran", "set heroes.10101.level 1", "give 511001 500"});
    reportBudget("refreshing the detail window", millisecondsOf([this] { details->Refresh(); }), 3);
    reportIdleFrame();

    tap("UseItemButton");
    shown<Button>("Potion0/Slot")->onPress();
    runFor(1.2);
    const Ref<UIHeroEXP> potions = windows.GetWindow<UIHeroEXP>();
    const int before = potions->ItemAmount("511001");
    reportBudget("a frame with a held potion", millisecondsOf([this] { frame(); }, 101), 1);
    EXPECT_EQ(potions->ItemAmount("511001"), before - 101);
}

} // namespace
