#pragma once
#include "engine/display/Image.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scene.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

/// Makes an empty folder, which the caller removes.
std::string newScratchFolder();

/// An empty scene without a window, with the game's content, an empty data folder and clocks that move by hand.
///
/// An error in the log fails the test unless `takeErrors` has fetched it, and so does memory that is left at the end.
class EngineTest : public testing::Test {
protected:
    static constexpr float frameSeconds = 1.f / 60;

    EngineTest();
    ~EngineTest() override;

    /// Runs one frame. Every other way of letting time pass goes through here.
    virtual void frame(float seconds = frameSeconds, Drawing drawing = Drawing::skip);
    void frames(int count);
    void runFor(float seconds);
    /// Runs frames until the condition holds; false when that much time has passed without it.
    template<class F> [[nodiscard]] bool runUntil(F condition, float seconds = 30) {
        for (const double end = Clocks::real() + seconds; !condition(); frame())
            if (Clocks::real() >= end) return false;
        return true;
    }

    /// Adds a content file for this test, or hides the real one of that name.
    void addFile(const std::string& file, std::string bytes);
    /// Brings a template, given as text, into the scene under its own name.
    Ref<SceneObject> spawn(std::string_view templateText, const Ref<SceneObject>& parent = nullptr);
    /// Plays steps of the scripted player and answers what they printed. A step that fails, fails the test.
    List<std::string> play(std::string_view script);

    /// Draws a frame and answers it; with a name it is also saved as build/check/shots/NAME.png, to be looked at.
    Image screenshot(std::string_view name = {});
    /// For a test that draws by other means than `screenshot`.
    void openDisplay();

    /// The errors and exceptions logged since the last call.
    List<std::string> takeErrors() { return std::exchange(errors, {}); }
    /// Everything that has been logged.
    List<std::string> logged;

private:
    const std::string scratchFolder;
    Ref<MemorySource> addedFiles = make<MemorySource>();
    List<std::string> errors;
};

/// For vectors: `EXPECT_THAT(object->position(), IsNear(Vec3{1, 2, 3}))`.
MATCHER_P2(IsWithin, expected, tolerance, "") { return distance(arg, expected) <= tolerance; }
template<class V> auto IsNear(V expected) { return IsWithin(expected, 1e-3f); }

namespace engine {

inline void PrintTo(const Value& value, std::ostream* out) { *out << toJson(value); }
inline void PrintTo(Vec2 value, std::ostream* out) { *out << toValue(value).text(); }
inline void PrintTo(Vec3 value, std::ostream* out) { *out << toValue(value).text(); }
inline void PrintTo(Color value, std::ostream* out) { *out << toValue(value).text(); }
inline void PrintTo(Rect value, std::ostream* out) { *out << toValue(value).text(); }

} // namespace engine
