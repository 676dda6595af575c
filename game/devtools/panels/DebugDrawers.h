#pragma once
#include "engine/render/LineBatch.h"
#include "game/foundation/Engine.h"

#include <mutex>
#include <vector>

class Rectangle;

/// Shows the outlines of hit areas for one frame, through the main camera. Each scene has its own, made when it is
/// asked for.
class AtkRangeDrawer : public Component {
public:
    enum class DrawType { None, Rect, Circle, Fan };
    struct DrawRangeData {
        DrawType m_Type = DrawType::None;
        /// Of a rectangle.
        std::array<Vec3, 4> verts{};
        Vec3 m_vCenter, m_vUp = Vec3::up;
        float m_fRadius = 0;
        /// Where a fan's arc begins, and the degrees that it spans.
        Vec3 m_vRight = Vec3::right;
        float m_fAngle = 360;

        friend bool operator==(const DrawRangeData&, const DrawRangeData&) = default;
    };

    static Ref<AtkRangeDrawer> Instance();

    /// A shape that this frame has already is left out.
    void DrawRect(Vec3 vA, Vec3 vB, Vec3 vC, Vec3 vD);
    void DrawRect(const Rectangle& rect);
    void DrawCircle(Vec3 vCenter, float fRadius);
    void DrawFan(Vec3 vCenter, Vec3 vForward, Vec3 vUp, float fHalfAngle, float fRadius);
    bool Contains(const DrawRangeData& shape) const {
        return frameCount == Clocks::frame() && MainPCRange.contains(shape);
    }

private:
    static const Type description;

    void whenDestroyed() override;
    void Add(const DrawRangeData& shape);

    static inline Ref<AtkRangeDrawer> m_Drawer;
    /// The shapes of one frame.
    List<DrawRangeData> MainPCRange;
    std::int64_t frameCount = 0;
};

/// Lies beside a camera, and draws each line that it is given once, over that camera's next picture.
class CameraLineMaker : public Component {
public:
    /// From any thread.
    void AddLine(Vec3 st, Vec3 ed, Color color);

private:
    struct LineInfo {
        Vec3 m_Start, m_End;
        Color m_Color;
    };
    struct Queue {
        std::mutex lock;
        std::vector<LineInfo> lines;
    };
    static const Type description;

    void whenStarted() override;
    void DrawLines(Camera& camera);

    Queue m_LineList;
    LineBatch batch;
};

/// Shows the normals of the mesh on its object, in an art scene. In a battle or the town it removes itself.
class MeshNormalDrawer : public Component {
    static const Type description;

    void whenCreated() override;
    void lateUpdate() override;
};
