#include "game/ui/framework/screen/CUIFullScreen.h"

#include "engine/widgets/Widgets.h"
#include "game/foundation/scene/Screen.h"

DESCRIBE(CUIFullScreen, ScreenType, SetTransform, SetBoxCollider, ("private"), m_ownSize, m_fittedScreen)

void CUIFullScreen::whenCreated() {
    if (const Ref<ImageWidget> image = object().get<ImageWidget>()) m_ownSize = image->size();
    Fit();
}

void CUIFullScreen::lateUpdate() {
    if (m_fittedScreen != Display::size()) Fit();
}

void CUIFullScreen::Fit() {
    const Vec2 screen = m_fittedScreen = Display::size();
    const Ref<ImageWidget> image = object().get<ImageWidget>();
    const Vec2 size = image ? m_ownSize : screen;
    const float rate = DesignScreen::GetFullRate(size.x, size.y, ScreenType);

    if (image && SetTransform) object().setLocalScale(Vec3::one * rate);
    else if (image) image->setSize(DesignScreen::GetFullSize(size.x, size.y, ScreenType));
    if (const Ref<TouchArea> area = object().get<TouchArea>(); area && SetBoxCollider) area->setSize(screen * rate);
}
