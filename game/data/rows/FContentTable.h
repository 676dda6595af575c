#pragma once
#include "game/foundation/Engine.h"

/// One scripted task in a battle: a row of "FContent".
class FContentTable : public Object {
public:
    enum class ETask {
        None,
        Talk,
        PressBtn,
        Walk,
        CtrlValue,
        ShowArrow,
        Focus,
        SetFaceTarget,
        CreateHero,
        SetActor,
        CtrlActor,
        FadeOut
    };

    FContentTable(int id, int rowIndex);

    /// Reads "x;y;z". Any other text is logged and gives zero.
    static Vec3 Decode(std::string_view text);

    int ID = 0;
    ETask eTask = ETask::None;
    int TaskArg = 0;
};
