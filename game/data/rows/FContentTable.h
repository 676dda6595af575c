#pragma once
#include "game/foundation/Engine.h"

class Hero;
class PreloadSet;

/// One scripted task in a battle: a row of "FContent". docs/tutorial.md tells what each does.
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
    /// The first argument of `CtrlValue`.
    enum class ECtrlValueType {
        None,
        FullMP,
        FullUC,
        ShowMovieScreen,
        HideMovieScreen,
        Complete,
        Complete2,
        Complete3,
        Shift,
        UnDoShift,
        WaitTime,
        ForceCutscene,
        BossPCOut,
        BossPCIn
    };
    /// The first argument of `CtrlActor`.
    enum class ECtrlActor {
        None,
        SetPosition,
        SetRotation,
        In,
        Out,
        Skill1,
        Skill2,
        Skill3,
        ActiveAuto,
        MoveTo,
        FocusActor,
        FocusMainPC,
        SetActorName
    };

    FContentTable(int id, int rowIndex);

    /// The first argument, or `None` for a task of another kind.
    ECtrlValueType CtrlValue() const { return static_cast<ECtrlValueType>(eTask == ETask::CtrlValue ? TaskArg : 0); }
    ECtrlActor CtrlActor() const { return static_cast<ECtrlActor>(eTask == ETask::CtrlActor ? TaskArg : 0); }
    void Reset() { IsDone = false; }
    /// Lists what the task will need, and makes the `hero` of a `CreateHero`. Its source is battle/flow/tutorial's.
    void Load(PreloadSet& assets, PreloadSet& sounds);

    /// Reads "x;y;z". Any other text is logged and gives zero.
    static Vec3 Decode(std::string_view text);

    int ID = 0;
    ETask eTask = ETask::None;
    int TaskArg = 0;
    /// The column "TaskArg2" as the task takes it: a number, a position or angles, or a text key.
    int TaskArg2 = 0;
    Vec3 vector;
    std::string localizationID;
    Ref<Hero> hero;
    /// It has been started, though the battle may still wait for it.
    bool IsDone = false;
};
