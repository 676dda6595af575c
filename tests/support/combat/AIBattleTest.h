/*
 * Puts the hero alone into a real battle whose round state is stopped, so that a test can add
 * enemies and watch how their AI moves and fights. The constructor empties the room; monster()
 * then builds an enemy through the battle's own creation path, lets its entrance play out, and
 * only then places it and wakes its AI. Every frame refills the actors in immortals before the
 * battle advances.
 */
#pragma once
#include "game/battle/ai/monsters/NPCAI.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "tests/support/BattleTest.h"

/// The first room of a real battle, without its own monsters. The hero stands in the middle, and nobody dies.
class AIBattleTest : public BattleTest {
protected:
    static constexpr int imp = 1011001, husk = 1011002, archer = 1011003, hexer = 1011004, brute = 1011005,
                         warden = 3011007, witch = 3011008, renegade = 2011014;
    static constexpr int rushes = 1, keepsAway = 2, leads = 7, doesNothing = 0;

    AIBattleTest() {
        enter();
        battle().FightState->setEnabled(false);
        battle().FightState->stopRoutines();
        // Goes over a copy, since destroying a monster may change the manager's own list during
        // the loop.
        for (const Ref<IController>& monster : List(battle().iCtrlManager->Monster()))
            monster.as<NPCController>()->DestroyGameObject();
        hero()->PlaceAt({});
    }

    void frame(float seconds = frameSeconds, Drawing drawing = Drawing::skip) override {
        for (const Ref<IController>& actor : immortals)
            if (!actor->IsDead()) actor->SetHP(actor->CharAttr()->MaxHP());
        BattleTest::frame(seconds, drawing);
    }

    static Ref<PCController> hero() { return battle().MainPCCtrl(); }
    NPCController& monster(int id, int aiID, Vec3 position, CampType camp = CampType::EnemyCamp) {
        const auto entry = make<Game::EnemyInfo>(1, 0);
        // bossKind is read here, so a test that wants a boss sets it before this call.
        entry->m_MonsterID = id, entry->m_AI = aiID, entry->m_Camp = camp, entry->m_Boss = bossKind;
        entry->Init(0);
        CharMaker::StockMonsters(*entry->m_MonsterInfo, 1);
        const Ref<NPCController> made = battle().CreateEnemy(entry, false, 1);
        made->CharAttr()->m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxHP, 1'000'000);
        // Replaces the list, so after a second call only the hero and the newest monster are
        // refilled. It must be set before the wait below, which already runs frames.
        immortals = {hero(), made};
        await("its entrance", [&] { return !made->CharAnimation()->IsPlayingIn(); });
        made->ResetToWait();
        if (const Ref<NPCAI> mind = made->AI.as<NPCAI>()) mind->Init(aiID, false);
        made->PlaceAt(position);
        made->SetAIEnable(true);
        return *made;
    }
    template<class T> static T& attach(CharController& character) {
        // Nothing here switches the AI on again; the test does that when it is ready.
        character.SetAIEnable(false);
        const Ref<T> mind = character.object().add<T>();
        mind->Init();
        character.AI = mind;
        return *mind;
    }
    static float gap(IController& actor) { return distance(actor.Position(), hero()->Position()); }

    ActorList immortals;
    int bossKind = BossKind::Ordinary;
};
