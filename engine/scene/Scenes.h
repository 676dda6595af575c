#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

enum class SceneMode {
    single,   ///< replaces every object that isn't kept across scenes
    additive, ///< joins what is there
};

/// A scene on its way in. It is done when the scene's creation handlers have run, or when it has failed.
class SceneLoad final : public Pending {
public:
    SceneLoad(std::string name, SceneMode mode) : name(std::move(name)), mode(mode) {}

    bool isDone() const override { return done; }
    /// The scene was missing or broken; that is logged, and the old scene stays.
    bool hasFailed() const noexcept { return failed; }

    const std::string name;
    const SceneMode mode;
    /// While it is set, this load and those asked for after it wait.
    bool held = false;

private:
    friend class Scenes;
    bool done = false;
    bool failed = false;
};

/// Loads the scenes of content/Scenes by name.
///
/// A scene is a file of objects, written like a template. Loading one in single mode destroys every object of the old
/// one, except those that are kept across scenes, and then creates the new objects; their components take it from
/// there.
///
///     co_await Scenes::load("LobbyScene3D");
class Scenes {
public:
    /// The load happens at the beginning of the next frame, never inside the call.
    static Ref<SceneLoad> load(std::string name, SceneMode mode = SceneMode::single);
    static bool exists(std::string_view name);
    /// The scene loaded last in single mode; empty before the first.
    static const std::string& currentName() noexcept;

    /// Raised after a scene's creation handlers and before its start handlers.
    static inline Event<void(const std::string& name, SceneMode mode)> loaded;

private:
    friend class FrameLoop;
    static void loadRequested();
    static void clear();
};

} // namespace engine
