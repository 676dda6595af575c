#include "game/foundation/scene/ScreenShot.h"

#include "engine/assets/Folders.h"
#include "engine/render/Camera.h"
#include "game/foundation/containers/Algorithms.h"
#include "game/foundation/scene/Screen.h"

DESCRIBE(ScreenShot, fileName)

namespace {

/// A camera of its own stands in for each, so that theirs are never changed.
void DrawCamerasOnto(const Ref<RenderTexture>& canvas, const List<Ref<Camera>>& cameras) {
    const Ref<Camera> captureCamera = SceneObject::create("CaptureCamera")->add<Camera>();
    captureCamera->setEnabled(false);
    for (const Ref<Camera>& camera : cameras) {
        captureCamera->copyFrom(*camera);
        captureCamera->target = canvas;
        captureCamera->drawNow();
    }
    captureCamera->object().destroyNow();
}

} // namespace

void ScreenShot::Capture(Callback<void(const Info&)> callBack, List<Ref<Camera>> cpCameras, bool save) {
    if (cpCameras.empty()) {
        cpCameras = Camera::all();
        // What these draw is a texture of the scene, such as a reflection, and no part of the screen.
        cpCameras.removeIf([](const Ref<Camera>& camera) { return camera->target != nullptr; });
    }
    Algorithms::SortList::Sort(cpCameras, [](const Ref<Camera>& camera) { return camera->depth; });

    const auto canvas = make<RenderTexture>(Screen::width(), Screen::height());
    DrawCamerasOnto(canvas, cpCameras);
    run(WaitForFrame({this, [this, canvas, save, callBack] { callBack.callIfSet(Develop(*canvas, save)); }}));
}

Routine ScreenShot::WaitForFrame(Action callback) {
    co_await frameEnd();
    callback.callIfSet();
}

ScreenShot::Info ScreenShot::Develop(const RenderTexture& canvas, bool save) const {
    Image picture = canvas.capture();
    picture.makeOpaque();

    std::string path = save ? concat(Folders::data, "/", fileName) : "";
    if (const Result<> written = save ? writeFile(path, picture.encodePng()) : Result<>(); !written) {
        logError("The screenshot can't be saved: ", written.error());
        path.clear();
    }
    return {path, make<Texture>(std::move(picture))};
}
