#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The widget of an arrow at the screen's edge. With a `_RadarSprite` it marks a monster; with `_ChestSprite` it marks
/// a chest, and turns into a label while the chest is in sight.
class HUDTargetRadarSprite : public Component {
public:
    enum class RadarColor { Radar_RED, Radar_BLUE, Radar_GREEN, Radar_YELLOW, Radar_GEM };
    enum class RadarStatu { Off, Sprite, Label };

    void ShowSprite(bool shown);
    void SwitchSprite(RadarColor rc);
    /// Between a chest's arrow and its label; nothing while it is hidden.
    void SwitchLabel(bool toLabel);
    void ShowLabel(bool show);
    /// Kept within the screen, and off the controls. A chest's arrow turns its top along `vector`.
    void UpdatePosition(Vec2 pos, Vec2 vector);
    /// For the special chest of the last room.
    void SetSpecChestLabel() { SetLabel("UI20343"); }
    bool isActive() const { return isEnabled(); }
    Vec3 Radar2DPosition() const { return object().position(); }

    /// By `RadarColor`.
    List<std::string> _SpriteName{"HUD_p43", "HUD_p22b", "HUD_p22", "HUD_p13"};
    List<std::string> _ChestSpriteName{"ID_UI_p35", "ID_UI_p38", "ID_UI_p37", "ID_UI_p36"};
    /// Behind a chest's icon: the usual one, and that of the yellow kind.
    List<Color> _BackgroundColor{Color{1, 0.435f, 0, 1}, Color{1, 0.251f, 0.251f, 1}};

    Ref<Sprite> _RadarSprite;
    /// The background, whose parent is turned, and the icon.
    List<Ref<Sprite>> _ChestSprite;
    Ref<SceneObject> _ChestSprite_Parent, _ChestLabel_Parent;
    Ref<Label> _ChestLabel;
    Ref<Sprite> _ChestLabelBackground;
    Ref<SceneObject> _GemFlash;
    RadarStatu statu = RadarStatu::Off;

private:
    static const Type description;

    void whenCreated() override;
    void _EnableSprites(bool yes);
    void SetLabel(std::string_view key);

    /// How far its middle stays from the screen's edge.
    float _texSize = 0;
};
