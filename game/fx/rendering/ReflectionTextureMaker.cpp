#include "game/fx/rendering/ReflectionTextureMaker.h"

#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/characters/actors/IController.h"
#include "game/battle/session/Scene3D.h"

DESCRIBE(ReflectionTextureMaker, reflectionCamera, quality, clipPlaneOffset, ("private"), helperCameras)

void ReflectionTextureMaker::Init() {
    // A battle's first room is set up behind the loading page, while the camera beside it is still switched off.
    const Ref<Camera> main = Camera::main() ? Camera::main() : object().get<Camera>();
    if (!main) return;
    CreateReflectionCamera(*main);
    reflectionCamera->object().setParent(&main->object());
    reflectionCamera->object().setLocalPose();
    reflectionCamera->setEnabled(false);
}

Ref<Camera> ReflectionTextureMaker::CreateReflectionCamera(const Camera& source) {
    if (!reflectionCamera) {
        // The camera beside it is usually the very one to reflect, which must go on drawing the screen.
        reflectionCamera = object().get<Camera>();
        if (!reflectionCamera || reflectionCamera == &source) {
            reflectionCamera = SceneObject::create("Reflection Camera")->add<Camera>();
            reflectionCamera->layers = source.layers;
        }
        SaneCameraSettings(*reflectionCamera);
        reflectionCamera->setEnabled(false);
    }
    if (!reflectionCamera->target) reflectionCamera->target = CreateTextureFor(source);
    return reflectionCamera;
}

Ref<RenderTexture> ReflectionTextureMaker::CreateTextureFor(const Camera& source) const {
    // More pixels don't show on a wet floor, and a software driver would feel them.
    constexpr float mostRows = 540;
    const Vec2 screen = source.pixelRect().size(), size = screen * std::min(quality, mostRows / screen.y);
    return make<RenderTexture>(floorToInt(size.x), floorToInt(size.y));
}

void ReflectionTextureMaker::lateUpdate() {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    if (scene && FrameLoop::willDraw()) RenderHelpCameras(scene->Camera3D());
    helperCameras.clear();
}

void ReflectionTextureMaker::RenderHelpCameras(const Ref<Camera>& source) {
    if (!source || helperCameras.contains(source)) return;
    CreateReflectionCamera(*source);
    RenderReflectionFor(*source);
    helperCameras.add(source);
}

// The engine sees by itself that the view mirrors, and turns the triangles' winding round.
void ReflectionTextureMaker::RenderReflectionFor(const Camera& source) {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    const Ref<IController> hero = scene ? scene->MainPC_ICtrl() : nullptr;
    if (!hero || !reflectionCamera) return;
    const Vec3 feet = hero->object().position(), normal = hero->object().up();
    const Mat4 mirror = CalculateReflectionMatrix(withW(normal, -dot(normal, feet) - clipPlaneOffset));

    Camera& camera = *reflectionCamera;
    SaneCameraSettings(camera);
    camera.ownView = source.worldToView() * mirror;
    camera.ownProjection = CalculateObliqueMatrix(source.projection(), CameraSpacePlane(camera, feet, normal, 1));
    // The pose still decides the order of the draws and which way particles face.
    camera.object().setPosition(mirror.point(source.object().position()));
    camera.object().setEuler(source.object().euler() * Vec3{-1, 1, 1});
    camera.drawNow();
}

void ReflectionTextureMaker::SaneCameraSettings(Camera& camera) {
    camera.background = Color::black;
    camera.clear = CameraClear::color;
}

// A point p lies dot(n, p) + d in front of the plane, and its image twice as far back along n.
Mat4 ReflectionTextureMaker::CalculateReflectionMatrix(Vec4 plane) {
    const Vec4 back = withW(plane.xyz() * -2, 0);
    const float shares[] = {plane.x, plane.y, plane.z, plane.w};
    Mat4 mirror;
    for (int column = 0; column < 4; ++column) mirror.columns[column] = mirror.columns[column] + back * shares[column];
    return mirror;
}

Vec4 ReflectionTextureMaker::CameraSpacePlane(const Camera& camera, Vec3 point, Vec3 normal, float sideSign) const {
    const Mat4 view = camera.worldToView();
    const Vec3 seenNormal = view.vector(normal).normalized() * sideSign;
    return withW(seenNormal, -dot(view.point(point + normal * clipPlaneOffset), seenNormal));
}

// A projection's near plane is the sum of its third and fourth rows, so the third becomes the plane minus the fourth.
// That tilts the far plane too. The plane is scaled so that the far one still passes through the corner of the view
// that lies opposite, and nothing that was in view is cut off.
Mat4 ReflectionTextureMaker::CalculateObliqueMatrix(const Mat4& projection, Vec4 clipPlane) {
    const Vec4 farCorner = projection.inverse() * Vec4{sgn(clipPlane.x), sgn(clipPlane.y), 1, 1};
    Mat4 rows = projection.transposed();
    rows.columns[2] = clipPlane * (2 / dot(clipPlane, farCorner)) - rows.columns[3];
    return rows.transposed();
}
