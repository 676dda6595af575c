#pragma once
#include "game/foundation/Engine.h"

class CUIWindow;

namespace engine {
class Renderer;
}

/// Takes a window out of sight while a masked one lies on it, so that one frame, one title and one cross are on the
/// screen. The window goes on working and keeps its sounds; it is neither drawn nor touched.
class WindowCover : public Component {
public:
    /// Covers what lies below the topmost masked window, and shows the rest. A question has a shade of its own in the
    /// mask's place: what it asks about stays in sight. Without a background to stand in for them, as after a battle,
    /// all windows stay.
    static void Update(const List<Ref<CUIWindow>>& stack, const Ref<SceneObject>& background);

private:
    static const Type description;

    void Cover();
    void Uncover();

    bool m_bCovers = false;
    List<Ref<Renderer>> m_listRenderer; ///< the models and effects that it has switched off
};
