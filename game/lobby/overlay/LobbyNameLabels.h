#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"
#include "game/foundation/pools/SimplePool.h"

class LobbyHUDName;
namespace engine {
class Camera;
}

/// The panel of the names that float over the town. It lends them out, and knows where a point of the town lies in the
/// interface: in units, from the middle of the screen.
class LobbyNameLabels : public Component {
public:
    static constexpr Vec3 OutScreenLocalPosition{-5000, 0, 0};

    /// Makes the first few ahead of use.
    void PrecreateHUDName();
    /// When those are all in use it makes one more, which is destroyed when it is handed back.
    Ref<LobbyHUDName> GetLobbyHUDName();
    void AddLobbyHUDNameToPool(const Ref<LobbyHUDName>& hudName);
    /// The bubble that invites a talk.
    Ref<Button> CreateTalkSprite();

    /// `OutScreenLocalPosition` behind the camera, and while the town is hidden.
    Vec3 Get2DLocalPosition(Vec3 pos3D) const;
    /// Whether the point, or some of an object of that size around it, lies on the screen.
    static bool InScreen(float vPos_x, float vPos_y, int ObjWidth = 0, int ObjHeight = 0);
    static bool InScreen(const Bounds& bound);
    /// With a margin, so that what is about to come into view is ready.
    static bool InLargeScreen(float vPos_x, float vPos_y);
    /// Whether a building's name at that place would show between the buttons in the upper left corner.
    bool IsBelowMenu(Vec3 place, float nameWidth) const;

    /// What the player's panel and the buttons below it take of the screen.
    Vec2 menuCorner;
    Ref<Camera> camera3D;
    bool EnableSet3DTo2D = true;

private:
    static const Type description;

    Ref<LobbyHUDName> CreateHUDName();

    Ref<SimplePool<LobbyHUDName>> hudNamePool;
};
