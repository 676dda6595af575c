#include "game/ui/framework/screen/iPhoneXAnchor.h"

#include "engine/widgets/layout/Anchor.h"
#include "game/ui/framework/screen/DesignScreen.h"

DESCRIBE(iPhoneXAnchor, Left, Right, Bottom, Top)

void iPhoneXAnchor::whenCreated() {
    if (!DesignScreen::IsVeryWide()) return;
    EdgeAnchors& anchors = *object().get<EdgeAnchors>();
    anchors.left = Left;
    anchors.right = Right;
    anchors.bottom = Bottom;
    anchors.top = Top;
}
