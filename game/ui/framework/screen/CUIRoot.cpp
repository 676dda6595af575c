#include "game/ui/framework/screen/CUIRoot.h"

#include "engine/device/Device.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/text/Translations.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(CUIRoot)

namespace {

void ShowUnopenedLink(const std::string& address) {
    // A bracket would be read as markup.
    const std::string text = concat(Translations::text("LSLinkFailed"), "\n", replaceAll(address, "[", "%5B"));
    TheWindows().ShowDialogNoTitle(Translations::text("LSCopyLink"), "", text,
                                   {nullptr, [address] { Device::setClipboard(address); }}, {});
}

} // namespace

void CUIRoot::whenCreated() {
    Device::urlFailed += {this, [](const std::string& address) { ShowUnopenedLink(address); }};
    update();
    CUIManager::Instance(); // it hears the back key, also before the first window
}

void CUIRoot::update() {
    const Ref<InterfaceRoot> root = object().getOrAdd<InterfaceRoot>();
    if (const int height = DesignScreen::GetScreenHeight(); root->designHeight() != height)
        root->setDesignHeight(height);
}
