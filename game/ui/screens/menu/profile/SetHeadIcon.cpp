#include "game/ui/screens/menu/profile/SetHeadIcon.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(SetHeadIcon, TextureCtrl, IconTexture, HeroID)

void SetHeadIcon::whenStarted() {
    const auto nameHero = [this] { TheWindows().ShowMessage("", "SelectIcon", concat("this is ", HeroID)); };
    object().get<Button>()->onClick += {this, nameHero};
    TextureCtrl->setTexture(IconTexture);
}
