#pragma once
#include "game/battle/hud/world/HUDHPBarSprite.h"

class CharacterAttribute;
class HUDBossHPSelector;
class HUDSelectBtn;
class ShakeGameObject;

/// The large bar of a boss, at the top of the screen. What the boss has lost stays as a pale trail for a moment, and
/// then runs down. A world boss's health is ten layers of different colours, each of which fills the whole bar. Below
/// lies the resist gauge, which blows empty and which refills by itself once it has broken.
///
/// `BossHPHandler` shows it; it takes itself down when the boss is dead or the fight is over.
class HUDBossHPBarSprite : public HUDHPBarSprite {
public:
    static constexpr int WorldBossLayers = 10;
    /// Counted from 0, which goes first.
    struct Layer {
        int index;
        float fill;
    };
    static Layer WorldBossLayer(int health, int maximum);

    /// Makes it as good as new.
    void Init(int maxHP, std::string_view bossName, const Ref<CharacterAttribute>& attributes);
    void UpdateValueWorldBoss(int value, int maximum);
    void SetSelectorPosition(HUDBossHPSelector& selector) const;
    void SetSelectBtnPosition(HUDSelectBtn& button) const;

    // The resist gauge

    void ToggleResistBar(bool yes);
    /// While it refills, only a full value counts.
    void UpdateResistBar(int value, int maximum);
    /// From 0 to 1.
    void ResistBarChargingEffect(float timePass);
    void PlayResistBarFullEffect();

    void ShowSprite(bool shown) override { object().setActive(shown); }
    void UpdatePosition(Vec2) override {}
    void UpdateHUDBuffPosition() override;
    void UpdateDiffAmount() override;
    void UpdateValue(int value, int maximum, bool bossBarShake) override;
    void SetBarColor(BarColor) override {}
    void Disable() override {}

    /// The health, the world boss's next layer behind it, and the trail between them.
    Ref<Sprite> _TopBar, _NextBar, _SlowMotionBar;
    /// What shakes.
    Ref<SceneObject> _Bars;
    /// The parent of this fill is the whole gauge.
    Ref<Sprite> _ResistBar;
    Ref<Slider> _ResistBarSlider;
    Ref<SceneObject> ResistFullEffect, ResistChargingEffect;
    List<Color> hpColors;

private:
    static const Type description;

    void whenEnabled() override;
    void lateUpdate() override;

    bool HasResistParts() const { return ResistFullEffect && ResistChargingEffect && _ResistBarSlider; }
    /// The upper right corner of the bar with its name, in the space of its parent.
    Vec3 Corner() const;
    float NameTop() const;
    void Disable_();

    Ref<ShakeGameObject> shakeEngine;
    int grayBarSpeed = 1;
    float lastTimeFillAmount = 1;
    bool isTrailing = false;
    /// When the trail begins to run, on the battle clock.
    double DelayTimer = 0;
    bool canUpdateResistBar = true;
};
