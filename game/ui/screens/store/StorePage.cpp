#include "game/ui/screens/store/StorePage.h"

DESCRIBE(StorePage, OwnFrame, Shade)

void StorePage::Initialize() {
    for (const Ref<SceneObject>& part : OwnFrame) part->setActive(!Host());
    Shade->setActive(!Host() && !ShowMask);
}

bool StorePage::OnUndo() { return Host() ? Host()->OnUndo() : CUIWindow::OnUndo(); }

Ref<CUIWindow> StorePage::Host() const { return object().parent()->get<CUIWindow>(); }
