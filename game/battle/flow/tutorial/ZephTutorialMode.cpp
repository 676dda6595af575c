#include "game/battle/flow/tutorial/ZephTutorialMode.h"

DESCRIBE(ZephTutorialMode, _HUD_LevelOption, _Btn1_NormalAttack, _Btn2_Dodge, _Btn3_MainSkill, _HUD_ChangeBtn, NextStep,
         ("private"), _iStep, _bTutorialMode)

void ZephTutorialMode::NextStep() {
    constexpr int attack = 2, skillAlone = 4, allThree = 5, switching = 6, last = 7;
    if (++_iStep > last) return;
    _HUD_LevelOption->setActive(false);
    _Btn1_NormalAttack->setActive(_iStep >= attack && _iStep != skillAlone);
    _Btn2_Dodge->setActive(_iStep >= allThree);
    _Btn3_MainSkill->setActive(_iStep >= skillAlone);
    _HUD_ChangeBtn->setActive(_iStep >= switching);
}
