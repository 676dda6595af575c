#pragma once
#include "game/ui/framework/screen/DesignScreen.h"

/// Fits the picture or sprite on its object to the screen, and again when a desktop's window changes its size.
class CUIFullScreen : public Component {
public:
    FullScreenType ScreenType = FullScreenType::eMaximum;
    /// Scales the object instead of resizing its widget.
    bool SetTransform = false;
    /// Also gives its touch area the screen's size in pixels, times the same scale.
    bool SetBoxCollider = false;

private:
    static const Type description;

    void whenCreated() override;
    void lateUpdate() override;
    void Fit();

    Vec2 m_ownSize, m_fittedScreen;
};
