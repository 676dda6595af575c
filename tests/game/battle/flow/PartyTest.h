#pragma once
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/model/battle/BattleInfo.h"
#include "tests/support/BattleTest.h"

/// A `BattleTest` about the heroes, who are 10101, 10201 and 10301.
class PartyTest : public BattleTest {
protected:
    static constexpr int deadly = 100'000'000;

    /// No monster ever comes.
    void beginPeacefully() {
        begin();
        battle().FightState->setEnabled(false);
        await("The hero's rest", [] {
            return hero()->CanInterAct() && !hero()->IsChangingPC && hero()->CharAnimation()->IsPlayingWait();
        });
    }
    void enterPeacefully() {
        load();
        beginPeacefully();
    }

    static ICtrlManager& actors() { return *battle().iCtrlManager; }
    static Ref<PCController> hero(int slot = 0) { return actors().PlayerTeam()[slot].as<PCController>(); }

    BattleInfo& session = *BattleInfo::Instance();
};
