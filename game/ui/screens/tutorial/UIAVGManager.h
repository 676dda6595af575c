#pragma once
#include "game/foundation/Singleton.h"

class UIAVG;

/// Keeps the story box of the screens' tutorial. A battle has a box of its own.
class UIAVGManager : public Singleton<UIAVGManager> {
public:
    /// Makes the box, hidden, unless this scene has it already.
    void Init();
    Ref<UIAVG> GetAVG();
    /// Lets go of the box and its pictures. The next `Instance` is a new manager.
    void UseDestroy() { object().destroy(); }

private:
    static const Type description;

    void whenDestroyed() override;

    Ref<UIAVG> _avg;
};
