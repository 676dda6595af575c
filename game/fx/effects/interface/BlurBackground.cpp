/*
 * Draws what the main camera and then the interface's camera see into one texture, blurs it at a
 * small size and puts it on the object's plane. A single disabled helper camera takes on the
 * settings of each in turn. Setup runs once, at the start or at the first Blur, whichever comes
 * first, and the interface camera's layers, changed there, are put back on destruction.
 */
#include "game/fx/effects/interface/BlurBackground.h"

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "game/foundation/scene/Layers.h"
#include "game/foundation/scene/Screen.h"
#include "game/foundation/scene/Tags.h"

DESCRIBE(BlurBackground, times, UnvisibleMask, Blur, ("private"), matV, matH, mat, _cam, _mainCam, _uiCam, rt1,
         oriUICameraLayer, bInit)

namespace {

constexpr std::string_view blurLayer = "blurplane", blurCameraName = "ShaderCameraObject";
constexpr std::uint32_t lowestSixteenLayers = 0xFFFF;
/// The blurring is done at this size, whatever the screen's.
constexpr int blurWidth = 320, blurHeight = 240;

} // namespace

void BlurBackground::SetUp() {
    if (std::exchange(bInit, true)) return;
    // Looked up by name, so a helper camera that already exists is used again.
    const Ref<SceneObject> helper = World::find(blurCameraName);
    _cam = (helper ? helper : SceneObject::create(std::string(blurCameraName)))->getOrAdd<Camera>();
    _cam->setEnabled(false);

    matV = Material::withShader("Blur/GaussianBlurV");
    matH = Material::withShader("Blur/GaussianBlurH");
    mat = Material::withShader("Blur/CamShader");
    for (const Ref<Material>& pass : {matV, matH}) {
        pass->setNumber("_RT_W", blurWidth);
        pass->setNumber("_RT_H", blurHeight);
    }

    object().setLayer(layerNumber(blurLayer));
    if (!UnvisibleMask.contains(blurLayer)) UnvisibleMask.add(std::string(blurLayer));
    const Ref<Renderer> plane = object().get<Renderer>();
    plane->setMaterial(mat);
    plane->setEnabled(false);
    FindCameras();
}

void BlurBackground::FindCameras() {
    _mainCam = Camera::main();
    if (_mainCam) logInfo("find main camera");
    for (Camera* camera : Camera::running())
        if (camera->object().tag == Tags::UICamera) _uiCam = camera;
    if (!_uiCam) return;
    logInfo("find ui camera");
    // Saved before the bit is added, because whenDestroyed restores exactly this mask.
    oriUICameraLayer = _uiCam->layers;
    _uiCam->layers.bits |= 1u << layerNumber(Layers::Default);
}

void BlurBackground::Blur() {
    SetUp();
    rt1 = make<RenderTexture>(Screen::width(), Screen::height());
    if (_mainCam) DrawIntoPicture(*_mainCam, false);
    if (_uiCam) DrawIntoPicture(*_uiCam, _mainCam != nullptr);
    BlurPicture();
    mat->setTexture(Material::mainTextureProperty, rt1);
    object().get<Renderer>()->setEnabled(true);
}

void BlurBackground::DrawIntoPicture(const Camera& source, bool overScene) {
    // The copy overwrites the helper's settings, so layers, target and clearing have to be set
    // after it.
    _cam->copyFrom(source);
    // The ground lies on a higher layer, so what the source sees counts too.
    _cam->layers.bits = (lowestSixteenLayers | source.layers.bits) & ~LayerMask::of(UnvisibleMask).bits;
    _cam->target = rt1;
    // Clearing depth alone keeps the scene's colours under the interface. Without a main camera
    // there is nothing to keep, and the source's own clearing stands.
    if (overScene) _cam->clear = CameraClear::depth;
    _cam->drawNow();
    _cam->target = nullptr;
}

void BlurBackground::BlurPicture() {
    RenderTexture small(blurWidth, blurHeight), halfDone(blurWidth, blurHeight);
    small.drawFrom(*rt1);
    // Each round goes over to halfDone and back, so the result is always in small; with no rounds
    // the picture is merely softened by the change of size.
    for (int round = 0; round < times; ++round) {
        halfDone.drawFrom(small, matV.get());
        small.drawFrom(halfDone, matH.get());
    }
    rt1->drawFrom(small);
}

void BlurBackground::whenDestroyed() {
    // If setup never ran, the saved layers are not the camera's and nothing needs undoing.
    if (!bInit) return;
    if (_uiCam) _uiCam->layers = oriUICameraLayer;
    if (const Ref<Renderer> plane = object().get<Renderer>()) {
        plane->setEnabled(false);
        plane->materials.clear();
    }
}
