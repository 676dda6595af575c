#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightSkill.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/controls/HUDButton.h"
#include "game/battle/hud/controls/HUDGamepadButton.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Measure.h"

using HUDControlsBench = BattleTest;

TEST_F(HUDControlsBench, ButtonsAndPortraits) {
    enter();
    for (int skill = 0; skill < 2; ++skill) battle().MainPC()->Influence()->m_Skills[skill]->AppointingCoolDownTime();
    frames(2);
    const List<Ref<HUDButton>> buttons = battle().GameUI->object().allBelow<HUDButton>();
    int health = 1000;
    const auto work = [&] {
        battle().GameUI->m_GamePad->mUpdate();
        battle().GameUI->SetHPBar(0, ++health, 9000, TeamType::Player);
        for (const Ref<HUDButton>& button : buttons) button->UpdateState();
    };
    reportBudget("the buttons and portraits", millisecondsOf(work, 201), 0.2);
    reportBudget("the same", static_cast<double>(allocationsDuring(work)), 0, "allocations");
}
