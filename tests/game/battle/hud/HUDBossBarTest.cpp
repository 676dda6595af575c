#include "game/battle/hud/boss/BossHPHandler.h"
#include "game/battle/hud/boss/HUDBossHPBarSprite.h"
#include "game/battle/hud/world/HUDHPBar.h"
#include "game/battle/session/PauseController.h"
#include "tests/support/BareStage.h"
#include "tests/support/HUDPanelTest.h"

namespace {

class BossBar : public HUDPanelTest {
protected:
    Ref<HUDBossHPBarSprite> newBar() {
        const auto made = place<HUDBossHPBarSprite>("UILocal/HUD/HUD_BossHPBar");
        made->Init(1000, "The Dusk King", nullptr);
        return made;
    }
    /// In a battle the bar does this by itself.
    void trailFor(int count) {
        for (int i = 0; i < count; ++i) {
            frame();
            bar->UpdateDiffAmount();
        }
    }

    const Ref<PauseController> pauses = PauseController::Instance();
    const Ref<HUDBossHPBarSprite> bar = newBar();
};

} // namespace

TEST_F(BossBar, TheTrailWaitsFromTheFirstBlowAndThenRunsDown) {
    bar->ToggleResistBar(true);
    bar->UpdateResistBar(3, 4);
    bar->UpdateValue(950, 1000, true);
    trailFor(30);
    bar->UpdateValue(900, 1000, true);
    trailFor(64);
    EXPECT_EQ(bar->_SlowMotionBar->fill(), 1);
    screenshot("HUD-BossBar");
    trailFor(52);
    EXPECT_NEAR(bar->_SlowMotionBar->fill(), 0.95f, 0.002f);
    trailFor(52);
    EXPECT_EQ(bar->_SlowMotionBar->fill(), 0.9f);

    bar->UpdateValue(980, 1000, true);
    EXPECT_EQ(bar->_SlowMotionBar->fill(), 0.98f);
    bar->UpdateValue(5, 0, true);
    EXPECT_EQ(bar->_TopBar->fill(), 0);
}

TEST_F(BossBar, AWorldBossLosesTenLayers) {
    scene->type = Game::BattleType::WorldBoss;
    const struct {
        int health, layer;
        float fill;
    } cases[] = {{1000, 0, 1}, {999, 0, 0.99f}, {850, 1, 0.5f}, {100, 9, 1}, {40, 9, 0.4f}, {0, 9, 0}};
    for (const auto& [health, layer, fill] : cases) {
        SCOPED_TRACE(health);
        bar->UpdateValue(health, 1000, false);
        EXPECT_NEAR(bar->_TopBar->fill(), fill, 1e-5);
        EXPECT_EQ(bar->_TopBar->color(), bar->hpColors[layer]);
        EXPECT_EQ(bar->_NextBar->isEnabled(), layer < 9);
        if (layer < 9) EXPECT_EQ(bar->_NextBar->color(), bar->hpColors[layer + 1]);
    }
}

TEST_F(BossBar, ABrokenResistGaugeIgnoresBlowsUntilItHasRefilled) {
    bar->ToggleResistBar(true);
    bar->ResistBarChargingEffect(0.4f);
    bar->UpdateResistBar(0, 400);
    EXPECT_EQ(bar->_ResistBar->fill(), 0.4f);
    EXPECT_TRUE(isShown("Charging"));
    bar->UpdateResistBar(400, 400);
    EXPECT_TRUE(isShown("Full"));
    EXPECT_FALSE(isShown("Charging"));

    bar->ResistBarChargingEffect(0.1f);
    bar->Init(500, "Another", nullptr);
    bar->UpdateResistBar(100, 400);
    EXPECT_EQ(bar->_ResistBarSlider->value(), 0.25f);
}

TEST_F(BossBar, OnlyOneShowsAndTheMarkLiesUnderItsBoss) {
    const Ref<SceneObject> mark = SceneObject::create("Mark");
    const auto handler = make<BossHPHandler>(mark);
    List<Ref<HUDHPBar>> bars;
    for (const char* boss : {"A", "B", "C"}) {
        const Ref<SceneObject> body = SceneObject::create(boss), head = SceneObject::create("Head", body);
        body->add<StillActor>();
        const Ref<HUDHPBar> next = bars.add(SceneObject::create("Bundle", head)->add<HUDHPBar>());
        next->setEnabled(false);
        next->_bossHpBarTexture = newBar();
        next->_bossHpBarTexture->ShowSprite(false);
        handler->Register(next);
    }
    const auto shown = [&] {
        std::string names;
        for (const Ref<HUDHPBar>& each : bars)
            if (each->_bossHpBarTexture->object().isActive())
                names += each->object().getAbove<StillActor>()->object().name;
        return names + " " + mark->parent()->name;
    };
    EXPECT_EQ(shown(), "A A");
    handler->ChangeCurrent(bars[2]);
    handler->UnRegister(bars[0]);
    handler->ChangeCurrent(bars[0]);
    EXPECT_EQ(shown(), "C C");
    handler->UnRegister(bars[2]);
    EXPECT_EQ(shown(), "B B");
    handler->UnRegister(bars[1]);
    EXPECT_FALSE(mark->isActive());
}
