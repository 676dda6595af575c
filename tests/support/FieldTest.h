/*
 * Extends the combat fixture with a navigation grid, a dungeon and a current room, so that real
 * heroes can be created and struck. The scene is built by a function handed to the base class, and
 * the constructor then connects the grid, the room and the scene in that order. The scene's
 * callbacks for deaths only write to `heard`, which tests can read.
 */
#pragma once
#include "engine/render/Material.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/characters/hero/UltraCombo.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/model/heroes/Hero.h"
#include "tests/support/BareRoom.h"
#include "tests/support/BareScene.h"
#include "tests/support/CombatTest.h"

/// A scene with a gauge's settings, which notes what it hears of heroes' deaths.
class FieldScene : public BareScene {
public:
    Ref<UltraCombo> GetUltraComboData() const override { return gauge; }
    Ref<Material> EliteMaterial() const override { return rim; }
    Ref<Material> DeadMaterial() const override { return dead; }
    void OnPCDead(const Ref<PCController>&, const Ref<IController>&) override { heard.add("dead"); }
    void OnPCDeadEnd(const Ref<PCController>&) override { heard.add("gone"); }

    Ref<UltraCombo> gauge = make<UltraCombo>();
    Ref<Material> rim, dead;
    // In the order of the calls: "dead" from `OnPCDead`, "gone" from `OnPCDeadEnd`.
    List<std::string> heard;
};

/// A `CombatTest` in a fenced room of 30 by 30, where real heroes can stand too. There is still no battle, and no HUD.
class FieldTest : public CombatTest {
protected:
    static constexpr int aldric = 10101;

    // The base constructor creates the controller manager from the scene, so the scene has to come
    // from a function passed to it and can't be set in this body.
    FieldTest() : CombatTest([]() -> Ref<Scene3D> { return SceneObject::create("Control")->add<FieldScene>(); }) {
        // The fence goes up before `enter` finds the zones, because laying shapes later doesn't
        // update them.
        ground.fence();
        ground.enter({5, 0, 5}, {2, 0, 27});
        const Ref<DungeonRoom> room = SceneObject::create("Room")->add<DungeonRoom>();
        room->gridSystem = ground.grid;
        (scene->Dungeon = SceneObject::create("Dungeon")->add<Dungeon>())->SetCurrentRoom(room);
        scene->Dungeon->State = Dungeon::RoomState::Normal;
        scene->SetPCStartPos({5, 0, 5});
        field().gauge->Init();
    }

    // The cast holds because the constructor above always creates a `FieldScene`.
    FieldScene& field() const { return *scene.as<FieldScene>(); }

    // The default record is made anew for each call, so two heroes never share one.
    Ref<PCController> addHero(const Ref<Hero>& record = make<Hero>(aldric, 1, 30, 1)) {
        const Ref<SceneObject> body = CharMaker::CreateCharacter(record, EICtrlType::Player, CampType::PcCamp, true);
        const Ref<PCController> hero = body->get<PCController>();
        // The middle of the room. A second hero lands on the same spot, and `field().hero` then
        // means the newer one.
        hero->PlaceAt({15, 0, 15});
        hero->SetCanInterAct(true);
        scene->iCtrlManager->AddController(hero);
        field().hero = hero;
        return hero;
    }

    // The blow is a copy: a test may preset its other fields, but type and damage are overwritten,
    // and changes the target makes to it don't come back.
    static bool strike(IController& target, int damage, InterActiveInfo blow = {}) {
        blow.m_Type = InterActType::HIT;
        blow.m_iDamage = damage;
        return target.InterAct(blow);
    }

    BareRoom ground{30, 30};
};
