#pragma once
#include "game/foundation/Singleton.h"

namespace engine {
class Camera;
class RenderTexture;
class Texture;
} // namespace engine

/// Takes pictures of the scene for the player to share.
class ScreenShot : public Singleton<ScreenShot> {
public:
    /// A finished picture.
    struct Info {
        std::string TexturePath; ///< empty when it was not saved
        Ref<Texture> TextureFile;
    };

    /// Draws the cameras now, by depth, onto one picture of the screen's size; all running cameras when none are
    /// given. At the end of the frame it saves the picture, if asked to, over the last one, and calls back.
    void Capture(Callback<void(const Info&)> callBack, List<Ref<Camera>> cpCameras = {}, bool save = true);

    /// In the data folder.
    std::string fileName = "temp.png";

private:
    static const Type description;

    Routine WaitForFrame(Action callback);
    Info Develop(const RenderTexture& canvas, bool save) const;
};
