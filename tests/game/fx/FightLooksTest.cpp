// The effects, looks and cameras where they are used: in real battles.
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/render/SkinRenderer.h"
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/session/PauseController.h"
#include "game/fx/cameras/ShakeGameObject.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "game/fx/effects/GameSFX.h"
#include "game/fx/effects/SFXPools.h"
#include "game/fx/rendering/Renderable.h"
#include "game/platform/Option.h"
#include "tests/game/battle/flow/PartyTest.h"

namespace {

class FightLooks : public PartyTest {
protected:
    static constexpr int rainyLevel = 100104;

    static SmoothFollow& camera() { return *battle().MainCameraCtrl; }
    static Ref<Material> wornBy(const Ref<CharController>& figure) {
        return figure->renderable->renderers.front()->material();
    }
    static Ref<GameSFX> effectOn(const Ref<CharController>& figure, std::string_view name) {
        return figure->CharAnimation()->CreateCharacterPoolSFX(name, Game::ETransformType::AttachTransform,
                                                               AnimationHandler::ESFXType::Buff);
    }
    static Ref<GameSFX> looseEffect(std::string_view name) {
        return SFXPools::Instance()->GetPoolSFX(name, true, SFXPools::CharacterFolder);
    }

    /// The tree in the first room of the plain level.
    static Ref<MeshRenderer> oak() {
        return battle().CurrentRoom()->Scene->find("hide/oak1")->getBelow<MeshRenderer>();
    }
    void stepBehindTheOak() {
        hero()->PlaceAt(oak()->object().position() + Vec3{1.5f, 0, 1.5f});
        runFor(0.3f);
    }
    void stepIntoTheOpen() {
        hero()->PlaceAt(battle().CurrentRoom()->Scene->position());
        runFor(0.6f);
    }

    /// One that has arrived, with no others to come.
    Ref<NPCController> awaitMonster() {
        await("A monster", [] { return !actors().Monster().empty() && actors().Monster().front()->CanInterAct(); });
        battle().FightState->setEnabled(false);
        return actors().Monster().front().as<NPCController>();
    }
};

} // namespace

TEST_F(FightLooks, ATreeBeforeTheHeroFadesAndComesBack) {
    enterPeacefully();
    stepBehindTheOak();
    EXPECT_FALSE(oak()->isEnabled());
    stepIntoTheOpen();
    EXPECT_TRUE(oak()->isEnabled());
    EXPECT_EQ(oak()->material()->color().a, 1);
}

TEST_F(FightLooks, ItAlsoFadesWhileTheDoorsOpen) {
    enterPeacefully();
    battle().CurrentRoom()->UpdateMoveToAndOpenExitDoor();
    stepBehindTheOak();
    EXPECT_FALSE(oak()->isEnabled());
    stepIntoTheOpen();
    EXPECT_FALSE(oak()->isEnabled());
    runFor(2);
    EXPECT_TRUE(oak()->isEnabled());
}

TEST_F(FightLooks, AChangeOfQualityReachesFiguresSceneryAndParticles) {
    using enum Option::Model;
    const struct {
        Option::Model model;
        std::string_view figure, scenery;
        int mostParticles;
    } cases[] = {{Performance, "Toon Shader/Toon Detail", "Mobile/Diffuse", 0},
                 {BestVision, "Toon Shader/Outlined", "Diffuse", 10},
                 {Balance, "Toon Shader/Outlined", "Diffuse", 2}};
    enter();
    const Ref<NPCController> monster = awaitMonster();
    const Ref<ParticleEmitter> torch =
        spawn("Torch\n  + ParticleEmitter loops maxParticles=99 material={shader=Particles/Additive}",
              &battle().CurrentRoom()->object())
            ->get<ParticleEmitter>();
    Option::Instance()->SetCurrentModel(Balance);
    for (const auto& [model, figure, scenery, mostParticles] : cases) {
        SCOPED_TRACE(figure);
        strike(*monster, 1);
        frame();
        Option::Instance()->SetCurrentModel(model);
        frame();
        EXPECT_EQ(wornBy(hero())->shader()->name, figure);
        EXPECT_EQ(wornBy(monster)->shader()->name, figure);
        EXPECT_EQ(oak()->material()->shader()->name, scenery);
        EXPECT_EQ(torch->emits ? torch->maxParticles : 0, mostParticles);
    }
}

TEST_F(FightLooks, AHitMonsterFlashesAndTrembles) {
    enter();
    const Ref<NPCController> monster = awaitMonster();
    runFor(1.5f);
    const Ref<Material> own = wornBy(monster);
    strike(*monster, 1);
    frame();
    EXPECT_EQ(wornBy(monster)->color(), battle().hitFlashColor1);
    EXPECT_THAT(wornBy(monster)->shader()->name, testing::HasSubstr("No Shadow"));
    EXPECT_TRUE(monster->object().get<ShakeGameObject>()->IsShaking());
    runFor(0.16f);
    EXPECT_EQ(wornBy(monster)->color(), battle().hitFlashColor2);
    runFor(0.6f);
    EXPECT_EQ(wornBy(monster), own);
    EXPECT_FALSE(monster->object().get<ShakeGameObject>()->IsShaking());
}

TEST_F(FightLooks, AnEffectFollowsAMonsterAndIsParkedWhenItDies) {
    enter();
    const Ref<NPCController> monster = awaitMonster();
    const Ref<GameSFX> flames = effectOn(monster, "buff_burn");
    runFor(1);
    EXPECT_EQ(flames->object().position(), monster->object().position());
    EXPECT_FALSE(flames->object().isWithin(monster->object()));

    strike(*monster, deadly);
    await("The flames' end", [&] { return flames->eState() == GameSFX::EState::None; }, 8);
    EXPECT_FALSE(flames->Owner());
    EXPECT_EQ(flames->object().parent(), battle().SFXCollecter);
    EXPECT_EQ(looseEffect("buff_burn"), flames);
}

TEST_F(FightLooks, ClearingThePoolSparesTheHeroesEffects) {
    enterPeacefully();
    const Ref<GameSFX> shield = effectOn(hero(), "buff_shield"), loose = looseEffect("buff_shield");
    SFXPools::Instance()->Clear();
    frame();
    EXPECT_FALSE(loose);
    ASSERT_TRUE(shield);
    EXPECT_EQ(shield->eState(), GameSFX::EState::Playing);
}

TEST_F(FightLooks, EffectsKeepTheBattlesTimeAndAFocusHoldsAllStill) {
    enterPeacefully();
    const Ref<GameSFX> flames = looseEffect("buff_burn");
    PauseController::Instance()->ChangeGameSpeed(0.25f);
    EXPECT_EQ(flames->PlaySpeed(), 0.25f);
    PauseController::Instance()->ResetGameSpeed();

    bool isBack = false;
    camera().FocusOn(&oak()->object(), nullptr, {nullptr, [&] { isBack = true; }}, true, nullptr);
    await("The arrival", [] { return camera().IsFocus(); });
    EXPECT_EQ(flames->PlaySpeed(), 0);
    EXPECT_FALSE(battle().GameUI->CurrentToggleHUDState());
    play("key e");
    await("The return", [&] { return isBack; });
    EXPECT_EQ(battle().MainPC(), hero());
    EXPECT_EQ(flames->PlaySpeed(), 1);
    EXPECT_TRUE(battle().GameUI->CurrentToggleHUDState());
}

TEST_F(FightLooks, InBossModeTheCameraGoesWithTheHeroAndWatchesTheBoss) {
    enter();
    const Ref<NPCController> boss = awaitMonster();
    boss->AI->setEnabled(false);
    boss->PlaceAt(oak()->object().position() + Vec3{1.5f, 0, 1.5f});
    battle().Boss = boss;
    camera().SetTarget(camera().SetBossCameraModeDummyTarget(boss));
    hero()->PlaceAt(oak()->object().position() + Vec3{-4, 0, -4});
    runFor(1);
    const Vec3 eye = camera().object().position();
    EXPECT_LT(angleDegrees(camera().object().forward(), boss->Position() - eye), 5);
    EXPECT_NEAR(((eye - hero()->Position()) * Vec3{1, 0, 1}).length(), camera().distance, 0.5f);
    EXPECT_FALSE(oak()->isEnabled());
}

TEST_F(FightLooks, TheFirstRoomOfARainyLevelHasDropsAndAMirroringFloor) {
    load(rainyLevel);
    beginPeacefully();
    screenshot("FightLooks-rain");
    const SceneObject& model = *battle().CurrentRoom()->Scene;
    EXPECT_TRUE(model.find("rain")->getBelow<MeshRenderer>()->mesh);
    EXPECT_TRUE(model.find("other")->getBelow<MeshRenderer>()->material()->texture("_ReflectionTex"));

    const Ref<SceneObject> piece = model.find("hide")->children().front();
    hero()->PlaceAt(piece->position() + Vec3{1, 0, 1});
    runFor(0.3f);
    EXPECT_FALSE(piece->getBelow<MeshRenderer>()->isEnabled());
}

TEST_F(FightLooks, FromTheSecondRoomOnLightningLightsUpTheHero) {
    load(rainyLevel);
    beginPeacefully();
    const Ref<DungeonRoomExit> wayOn = battle().Dungeon->NextExit();
    battle().ChangeRoom(wayOn->TargetRoomID(), wayOn->TargetExitID());
    await("The brightest pulse", [] { return wornBy(hero())->color().r > 2.5f; }, 10);
    screenshot("FightLooks-lightning");
    runFor(0.3f);
    EXPECT_LT(wornBy(hero())->color().r, 2);
}
