#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// A highlight over a button or a tab, which a screen switches.
class UILightControl : public Component {
public:
    bool haveLight() const { return static_cast<bool>(m_Light); }
    bool isLight() const;
    void setLight(bool on);
    void openLight() { setLight(true); }
    void closeLight() { setLight(false); }

    /// Without it, the last sprite on or below its object.
    Ref<Sprite> m_Light;

private:
    static const Type description;

    void whenCreated() override;
};

/// Switches together all the highlights below it that were active when it was created.
class UILightControlManager : public Component {
public:
    bool haveLight() const { return !m_Lights.empty(); }
    void setLight(bool on);
    void LightOn() { setLight(true); }
    void LightOff() { setLight(false); }

private:
    static const Type description;

    void whenCreated() override { m_Lights = object().allBelow<UILightControl>(); }

    List<Ref<UILightControl>> m_Lights;
};
