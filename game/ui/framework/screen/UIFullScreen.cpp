#include "game/ui/framework/screen/UIFullScreen.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/framework/screen/DesignScreen.h"

DESCRIBE(UIFullScreen, m_Backgrounds, ("private"), m_bInitialize)

void UIFullScreen::Init(int contentWidth, int contentHeight) {
    constexpr float barWidth = 92;
    m_bInitialize = true;
    const int width = DesignScreen::GetScreenWidth(), height = DesignScreen::GetScreenHeight();
    const bool liesAcross = contentHeight < height;
    const float scale = (liesAcross ? height - contentHeight : width - contentWidth) * 0.5f / barWidth;
    const Vec3 firstPlace = liesAcross ? Vec3{0, height / 2.f, 0} : Vec3{-width / 2.f, 0, 0};

    for (const int i : {0, 1}) {
        Sprite& bar = *m_Backgrounds[i];
        bar.object().setActive(scale > 0);
        if (scale <= 0) continue;
        bar.object().setLocalPose(i == 0 ? firstPlace : -firstPlace, Quat::fromEuler({0, 0, liesAcross ? -90.f : 0}),
                                  Vec3::one * scale);
        bar.setHeight(std::trunc((liesAcross ? width : height) / scale));
    }
}

void UIFullScreen::SetDepth(int depth) { Panel()->setDepth(depth); }

Ref<Panel> UIFullScreen::Panel() const { return object().getOrAdd<engine::Panel>(); }

void UIFullScreen::whenStarted() {
    if (!m_bInitialize) Init(1024, 768);
}
