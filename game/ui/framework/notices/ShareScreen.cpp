#include "game/ui/framework/notices/ShareScreen.h"

#include "engine/render/Texture.h"
#include "game/foundation/scene/ScreenShot.h"
#include "game/platform/FacebookManager.h"
#include "game/session/Main.h"

void ShareScreen(const Callback<void(bool show)>& showButtons, const Action& afterLogin) {
    if (!FacebookManager::IsLoggedIn()) return Main::FBLoginForShare({nullptr, [afterLogin](bool) { afterLogin(); }});
    const auto post = [showButtons](const ScreenShot::Info& shot) {
        logInfo("The picture to share is ", shot.TexturePath);
        showButtons(true);
        Main::ShareFBPhoto(shot.TextureFile->image());
    };
    showButtons(false);
    ScreenShot::Instance()->Capture({nullptr, post});
}
