#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class HUDHPBar;
class HUDHPBarSprite;
class HUDTargetRadar2;
class Influence;

/// The layer of everything on the HUD that belongs to a point of the world.
///
/// An actor carries a pooled bundle (`HUDPoolObject`) of two controllers, one for its bar and one for its arrow. The
/// controllers live in the world, below the actor; the widgets that they steer live here, and this makes them. Late in
/// each frame a controller projects its place through the hub and moves its widget there. A widget that must not be
/// seen isn't destroyed, but parked at `HUDGameUI::OutScreenPos`, so that a fight creates nothing.
class HUDScreen : public Component {
public:
    Ref<Panel> panel();

    // Bars. A widget that the bar has already is used again.

    void RegisterHPBar(const Ref<Influence>& influence, HUDHPBar& bar, std::string_view Name, bool SubName,
                       bool precreateARAMSprite);
    void RegisterBossHPBar(const Ref<Influence>& influence, HUDHPBar& bar, std::string_view BossName, bool SubHP,
                           bool SubName);
    /// The small bar; without `SubHP` only its name is seen.
    void CreateSubBar(HUDHPBar& bar, std::string_view Name, bool SubHP, bool SubName);
    void CreateHUDBuff(HUDHPBarSprite& sprite, const Ref<Influence>& influence);
    static void CreateHUDArmor(HUDHPBarSprite& sprite, const Ref<Influence>& influence);

    // Names. A few labels are kept; any beyond them are made and destroyed as needed.

    void UpdateSubName(HUDHPBar& bar, std::string_view Name);
    void PrecreateSubNames(int max);
    Ref<Label> GetSubName();
    Ref<Label> GetSubNameFromPool();
    Ref<Label> InstantiateSubName();
    void PoolSubName(const Ref<Label>& label);

    // Arrows

    void RegisterRadar(HUDTargetRadar2& target);
    void RegisterChestRadar(HUDTargetRadar2& target);
    void UnRegisterRadar(const Ref<HUDTargetRadar2>& target);

    /// The templates.
    Ref<SceneObject> _prefHUDBuff, _PrefTargetRadarTexture, _PrefChestRadarTexture, _PrefHPBarTexture,
        _PrefBossHPBarTexture, _PrefSubName;

private:
    static const Type description;

    Ref<SceneObject> CreateBar(const Ref<SceneObject>& source, const HUDHPBar& bar);
    HUDHPBarSprite& SmallSpriteOf(HUDHPBar& bar);
    void GiveName(HUDHPBarSprite& sprite, std::string_view name, Vec2 scale);
    void ParkName(Label& label);

    Ref<Panel> _panel;
    List<Ref<Label>> subNames;
    /// For each of them, whether it is free.
    List<int> subNamePool;
};
