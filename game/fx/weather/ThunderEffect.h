#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Light;
class Material;
class SkinRenderer;
} // namespace engine

/// A thunderstorm. It takes the scene's sun over, and every few seconds sends three pulses through it and through the
/// colours of the heroes and monsters, with a roll of thunder.
class ThunderEffect : public Component {
public:
    static constexpr std::array<std::string_view, 3> SoundName{"SE_Thunder01", "SE_Thunder02", "SE_Thunder03"};

    /// On, it starts paused. Off, the light and the figures get their own colours back.
    void Toggle(bool yes, const Ref<Light>& dirationalLight);
    /// A flash that has begun runs to its end.
    void SetPause(bool yes) { Pause = yes; }
    /// A flash right now, also while paused, provided that it holds a light. One that runs already goes faster.
    void DoOnce();
    /// The light gets this intensity, and the figures' colours are multiplied by one more than it.
    void SetAllIntensityAndColor(float inten);
    void PlaySound();
    bool EnemyContains(const Ref<SkinRenderer>& smr) const { return enemys.contains(smr); }
    bool PCContains(const Ref<SkinRenderer>& smr) const { return PCs.contains(smr); }

    Color ThunderColor{0.7f, 0.7f, 1, 1};
    /// Of the brightest pulse.
    float intensity = 1.79f;
    /// Game seconds from one flash to the next.
    float frequency = 6.38f;

private:
    static const Type description;

    void update() override;
    void whenDisabled() override;
    void whenDestroyed() override;

    void FindFigures();
    void NoteWornMaterials();
    void RestoreMaterials();
    void ReleaseLight();
    Routine Flash();

    Ref<Light> ThunderLight;
    Color originColor;
    /// Taken in the first frame with the light, when the room has set it.
    std::optional<float> originIntensity;

    List<Ref<SkinRenderer>> enemys, PCs;
    /// Every material that has been pulsed; those of monsters also get the pulse as "_ThunderIntensity".
    List<Ref<Material>> m_enemyMaterials, m_heroMaterials;

    bool Pause = false;
    double timer = 0;
    /// The next pulse, for all the flashes that run.
    int step = 0;
    int m_runningFlashes = 0;
    Random m_chance;
};
