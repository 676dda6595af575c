#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

class Panel;

/// Knows what lies in front of what. It sorts only when asked, and only after a change. Internal to the toolkit.
class Layering {
public:
    static void enlist(Panel& panel);
    static void dismiss(Panel& panel);
    /// An element has come, gone, or got another parent or depth.
    static void markChanged() noexcept { ++changeCount; }
    static std::uint32_t version() noexcept { return changeCount; }

    /// The shown panels from back to front, each with its widgets in order.
    static const List<Ref<Panel>>& sortedPanels();

    /// Whether a walk of the scene, parents first, reaches `a` before `b`.
    static bool comesBefore(const SceneObject& a, const SceneObject& b);

private:
    static void gather(SceneObject& top);

    static inline std::uint32_t changeCount = 1;
};

} // namespace engine
