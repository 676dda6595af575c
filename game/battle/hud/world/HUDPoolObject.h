#pragma once
#include "game/foundation/pools/NewObjectPool.h"

class HUDHPBar;
class HUDScreen;
class HUDTargetRadar2;

/// The bar and the arrow of one actor. `HUDGameUI::BindHUD` takes a bundle from the pool and hangs it over the actor,
/// who hands it back when it goes.
class HUDPoolObject : public PoolUnit {
public:
    /// For the pool's source: adds the two controllers. The source gets no widgets, so its copies can't share any.
    void Initialize(SceneObject& parent, const Ref<HUDScreen>& hudscreen);
    /// For a copy: makes its widgets, unless it has them.
    void Register(const Ref<HUDScreen>& hudscreen);
    void OnPool() override;

    void Toggle(bool toggle);
    void AddSubName(std::string_view text, const Ref<HUDScreen>& screen);
    /// The actor calls one of them late in each frame; the second is for the hero that the player steers.
    void UpdateHPBarPosition();
    void UpdateHPBarPositionMainPC();

    Ref<HUDHPBar> HUDHPBarPosControl;
    Ref<HUDTargetRadar2> HUDRadarPosControl;

private:
    static const Type description;
};

/// Keeps the bundles that no actor carries.
class HUDPoolObjectPool : public NewObjectPool<HUDPoolObject> {
    static const Type description;

    void whenCreated() override;
};
