#pragma once
#include "game/foundation/Engine.h"

class HUDHPBar;

/// Chooses whose large bar is shown, since there is room for only one: the first boss's, until the camera turns to
/// another (`BossViewHandler`) or that boss dies. Meanwhile that boss's small bar, if it has one, is hidden.
class BossHPHandler : public Object {
public:
    /// The mark, which only endless battles have, lies under the boss whose bar is shown.
    explicit BossHPHandler(const Ref<SceneObject>& mark = nullptr);

    void Register(const Ref<HUDHPBar>& bar);
    void UnRegister(const Ref<HUDHPBar>& bar);
    /// Only to another bar of the list.
    void ChangeCurrent(const Ref<HUDHPBar>& bar);
    /// The first bar, or none, becomes the current one.
    void RefreshTarget();

    Ref<SceneObject> selectMark;
    List<Ref<HUDHPBar>> hpBars;
    Ref<HUDHPBar> current;

private:
    static const Type description;

    void ChangeCurrent_(const Ref<HUDHPBar>& bar);
    void SetCurrent(const Ref<HUDHPBar>& bar);
};
