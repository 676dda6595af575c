#include "game/devtools/panels/DebugDrawers.h"

#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/battle/dungeon/navigation/geometry/Rectangle.h"
#include "game/battle/session/Scene3D.h"

DESCRIBE(AtkRangeDrawer, Instance, ("DrawRect", overload<Vec3, Vec3, Vec3, Vec3>(&Self::DrawRect)), DrawCircle, DrawFan,
         ("private"), MainPCRange, frameCount)
DESCRIBE(CameraLineMaker, AddLine, ("private"), m_LineList, batch)
DESCRIBE(MeshNormalDrawer)

namespace {

List<Vec3> OutlineOf(const AtkRangeDrawer::DrawRangeData& shape) {
    constexpr int arcSteps = 32;
    List<Vec3> points;
    if (shape.m_Type == AtkRangeDrawer::DrawType::Rect) return points.append(shape.verts), points;
    if (shape.m_Type == AtkRangeDrawer::DrawType::Fan) points.add(shape.m_vCenter);
    for (int step = 0; step <= arcSteps; ++step)
        points.add(shape.m_vCenter +
                   Quat::aroundAxis(shape.m_vUp, shape.m_fAngle * step / arcSteps) * shape.m_vRight * shape.m_fRadius);
    return points;
}

} // namespace

Ref<AtkRangeDrawer> AtkRangeDrawer::Instance() {
    if (!m_Drawer) m_Drawer = SceneObject::create("AtkRangeDrawer")->add<AtkRangeDrawer>();
    return m_Drawer;
}

void AtkRangeDrawer::whenDestroyed() {
    if (m_Drawer == this) m_Drawer = nullptr;
}

void AtkRangeDrawer::DrawRect(Vec3 vA, Vec3 vB, Vec3 vC, Vec3 vD) { Add({DrawType::Rect, {vA, vB, vC, vD}}); }

void AtkRangeDrawer::DrawRect(const Rectangle& rect) { Add({DrawType::Rect, rect.WorldVertices()}); }

void AtkRangeDrawer::DrawCircle(Vec3 vCenter, float fRadius) {
    Add({.m_Type = DrawType::Circle, .m_vCenter = vCenter, .m_fRadius = fRadius});
}

void AtkRangeDrawer::DrawFan(Vec3 vCenter, Vec3 vForward, Vec3 vUp, float fHalfAngle, float fRadius) {
    Add({DrawType::Fan,
         {},
         vCenter,
         vUp,
         fRadius,
         Quat::aroundAxis(vUp, -fHalfAngle) * vForward.normalized(),
         2 * fHalfAngle});
}

void AtkRangeDrawer::Add(const DrawRangeData& shape) {
    if (Contains(shape)) return;
    if (std::exchange(frameCount, Clocks::frame()) != Clocks::frame()) MainPCRange.clear();
    const List<Vec3> outline = OutlineOf(MainPCRange.add(shape));
    for (int i = 0; i < outline.size(); ++i)
        LineBatch::showLine(outline[i], outline[(i + 1) % outline.size()], Color::red);
}

void CameraLineMaker::whenStarted() { object().get<Camera>()->drawn += {this, &CameraLineMaker::DrawLines}; }

void CameraLineMaker::AddLine(Vec3 st, Vec3 ed, Color color) {
    const std::scoped_lock held(m_LineList.lock);
    m_LineList.lines.push_back({st, ed, color});
}

void CameraLineMaker::DrawLines(Camera& camera) {
    const std::scoped_lock held(m_LineList.lock);
    for (const LineInfo& line : std::exchange(m_LineList.lines, {})) batch.add(line.m_Start, line.m_End, line.m_Color);
    batch.flush(camera);
}

void MeshNormalDrawer::whenCreated() {
    if (Scene3D::Scene3DInstance()) destroy();
}

void MeshNormalDrawer::lateUpdate() {
    constexpr float length = 0.2f;
    const Ref<MeshRenderer> renderer = object().get<MeshRenderer>();
    if (!renderer || !renderer->mesh) return;
    for (const Vertex& vertex : renderer->mesh->vertices)
        LineBatch::showLine(object().toWorld(vertex.position),
                            object().toWorld(vertex.position + vertex.normal * length), Color::green);
}
