#include "game/ui/framework/screen/CUIFullScreen.h"

#include "engine/widgets/Widgets.h"
#include "game/foundation/scene/Screen.h"

DESCRIBE(CUIFullScreen, ScreenType, SetTransform, SetBoxCollider)

void CUIFullScreen::whenCreated() {
    const Vec2 screen{static_cast<float>(Screen::width()), static_cast<float>(Screen::height())};
    const Ref<ImageWidget> image = object().get<ImageWidget>();
    const Vec2 size = image ? image->size() : screen;
    const float rate = DesignScreen::GetFullRate(size.x, size.y, ScreenType);

    if (image && SetTransform) object().setLocalScale(Vec3::one * rate);
    else if (image) image->setSize(DesignScreen::GetFullSize(size.x, size.y, ScreenType));
    if (const Ref<TouchArea> area = object().get<TouchArea>(); area && SetBoxCollider) area->setSize(screen * rate);
}
