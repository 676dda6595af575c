#pragma once
#include "game/fx/rendering/MeshRenderer3DTree.h"

class DungeonRoom;

/// Keeps only the scenery near the hero on the layer "Lighting", so that a lamp which shines on that layer costs
/// nothing for the rest of the room. A scene that wants this calls `Init` for each room, and `SetUpdate` whenever the
/// hero has moved on.
class LightingEffect : public Component {
public:
    /// Notes the room's meshes that lie on "Lighting", and moves them to "Default".
    void Init(const Ref<DungeonRoom>& room);
    /// While it is off, a request lights all the scenery.
    void SetActive(bool on) { Enable = on; }
    /// Asks for a pass: after `FrameCount` frames, or with `fast` in this one.
    void SetUpdate(bool needed, bool fast);
    /// A pass right now, which also lights what no camera sees.
    void DoUpdateTheFirstTime() { SetTargets(false); }

    /// The length along the ground.
    static float Magnitude(Vec3 vector) { return Vec2{vector.x, vector.z}.length(); }
    void SetLayer(const MeshRendererNode& node);
    void ResetLayer(const MeshRendererNode& node) const { ResetLayer(node.mesh); }
    void ResetLayer(const Ref<MeshRenderer>& mesh) const;

    bool Enable = true;
    /// How far from the hero small and large meshes are lit. Both grow with the meshes that `Init` meets.
    float Distance = 5, largeDistance = 10;
    /// How far below the hero; read by `Init`.
    float Height = 3, largeHeight = 5;
    int FrameCount = 3;

    int targetCount = 0, largetTargetCount = 0;
    /// How many the last pass lit.
    int TotalSettedObjectCount = 0;

private:
    static const Type description;

    void lateUpdate() override;

    void SetTargets(bool onlyInView);
    void LightNear(MeshRenderer3DTree& tree, Vec3 position, float radius, bool onlyInView);
    void LightAll();

    MeshRenderer3DTree mr3DTree, mr3DTreeLarge;
    Ref<DungeonRoom> currentRoom;
    int setLayer = 0, resetLayer = 0;
    int m_framesWaited = 0;
    bool _isNeedUpdate = false;
};
