#pragma once
#include "game/foundation/Engine.h"

/// Brings out the HUD's controls in a fixed order, a step for each call of `NextStep`. It is for a scene that is
/// staged by a clip; the lessons of `ZephTutorialState` unlock the buttons themselves.
class ZephTutorialMode : public Component {
public:
    void NextStep();
    bool TutorialMode() const { return _bTutorialMode; }
    void SetTutorialMode(bool on) { _bTutorialMode = on; }

    Ref<SceneObject> _HUD_LevelOption, _Btn1_NormalAttack, _Btn2_Dodge, _Btn3_MainSkill, _HUD_ChangeBtn;

private:
    static const Type description;

    int _iStep = -1;
    bool _bTutorialMode = false;
};
