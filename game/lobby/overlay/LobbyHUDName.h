#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ChainUISpriteLabel;
class LobbyNameLabels;

/// The name that floats over a figure of the town, with a player's VIP mark beside it.
class LobbyHUDName : public Component {
public:
    /// Makes it as good as new: nameless, following nothing, and parked off the screen.
    void Initialize(const Ref<LobbyNameLabels>& owner);

    /// A building's name stands on a plate, and in front of the players' names.
    void SetName(const std::string& Name, bool npc);
    void SetVIP(int vip);
    /// The character for which the mark's atlas has that level's picture.
    static char GetVIP(int vip);
    void SetFontSize(int fontSize);
    void SetHeightOffset(float offset) { heightOffset = offset; }

    void SetTarget(const Ref<SceneObject>& target, bool Enable);
    void SetEnable(bool Enable) { _enableUpdate = Enable; }
    bool Active() const { return _enableUpdate; }
    /// The name of the player's own hero ignores small moves, or it would tremble as the camera follows.
    void UpdatePosition(bool MainCharacter);
    /// Whether a point of the interface lies near it.
    bool Intersect(Vec3 Target) const;

    Ref<Label> NameLabel;
    Ref<ChainUISpriteLabel> VIPLabel;
    Ref<Sprite> Plate;
    int playerFontSize = 16;
    Color playerColor, buildingColor;

private:
    static const Type description;

    void FitToName();
    bool IsInView() const;
    void MoveTo(Vec3 place);

    Ref<LobbyNameLabels> labels;
    Ref<SceneObject> targetTransform;
    bool _enableUpdate = false;
    float heightOffset = 0;
    Vec3 screenPos;
};
