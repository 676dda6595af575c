#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "game/battle/hud/world/HUDHPBar.h"
#include "tests/support/BareScene.h"
#include "tests/support/HubTest.h"
#include "tests/support/Measure.h"

namespace {

class HUDWorldBench : public HubTest {
protected:
    /// A frame under a camera that sways, so that everything on the HUD moves; with the interface's batches.
    void swayingFrame() {
        stage.camera->object().setPosition({std::sin(static_cast<float>(Clocks::scaled.now())), 14, -14});
        GameTest::frame();
        stage.interfaceCamera->gather(draws);
    }
    template<class F> void report(std::string_view what, double without, double budget, F eachFrame) {
        for (int i = 0; i < 300; ++i) eachFrame();
        reportBudget(what, millisecondsOf(eachFrame, 201) - without, budget);
        const auto second = [&] {
            for (int i = 0; i < 60; ++i) eachFrame();
        };
        reportBudget(concat(what, ", in a second"), static_cast<double>(allocationsDuring(second)), 0, "allocations");
    }

    DrawList draws;
};

TEST_F(HUDWorldBench, FiftyBarsWithArrows) {
    // The last ten stand out of sight.
    for (int i = 0; i < 50; ++i) foe({i % 10 * 1.2f - 6 + (i >= 40 ? 30 : 0), 0, i / 10 * 1.5f - 4});
    const double without = millisecondsOf([&] { swayingFrame(); }, 201);
    for (const Ref<Dummy>& dummy : dummies) {
        giveBar(dummy);
        dummy->HPBar()->SetToBecomeMissionEnemy(true);
        dummy->ToggleRadar(true);
    }
    report("50 bars with arrows", without, 0.3, [&] { swayingFrame(); });
}

TEST_F(HUDWorldBench, Numbers) {
    stockBoards();
    const double without = millisecondsOf([&] { swayingFrame(); }, 201);
    int damage = 1000;
    report("15 numbers", without, 0.2, [&] {
        ++damage;
        hud->AddDamageBar(false, damage, &hero->object(), false, EDamageType::Normal, damage % 5 == 0, false);
        swayingFrame();
    });
}

} // namespace
