#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Base of the screens that open both as a window and as a tab of `UIIAP`. As a tab it has no frame of its own.
class StorePage : public CUIWindow {
public:
    void Initialize() override;
    /// As a tab it closes the whole window.
    bool OnUndo() override;

    List<Ref<SceneObject>> OwnFrame;
    Ref<SceneObject> Shade; ///< stands in for the shared mask

private:
    static const Type description;

    Ref<CUIWindow> Host() const;
};
