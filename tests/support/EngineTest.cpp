/*
 * Puts the engine's global state into a known condition for one test, and tears it down again with
 * a check of the errors. Frames, scripts and screenshots all end in the virtual `frame`, so a
 * fixture that overrides it sees each step of time.
 */
#include "tests/support/EngineTest.h"

#include "engine/app/App.h"
#include "engine/app/ScriptedPlayer.h"
#include "engine/assets/Folders.h"
#include "engine/assets/Preferences.h"
#include "engine/display/Display.h"
#include "engine/scene/TreeReader.h"

std::string newScratchFolder() {
    // `mkdtemp` overwrites the six X in place, so it needs a buffer that may be changed.
    std::string pattern = testing::TempDir() + "dawnbrand-XXXXXX";
    return mkdtemp(pattern.data());
}

/// On a Wednesday, 16 September 2026, 10:00 UTC: no day, week or month ends soon, whenever the tests run.
constexpr double morningOfEveryTest = 1'789'552'800;

EngineTest::EngineTest() : scratchFolder(newScratchFolder()) {
    Log::leastPrinted = LogKind::warning;
    Log::written += {nullptr, [this](const LogEntry& entry) {
                         logged.add(entry.text);
                         // Errors go into both lists, so `takeErrors` empties this one and leaves
                         // `logged` whole.
                         if (entry.kind >= LogKind::error) errors.add(entry.text);
                     }};
    Clocks::driveByHand();
    Clocks::setDevice(morningOfEveryTest);
    // A new generator, so that the draws of an earlier test in this process don't shift those of
    // this one.
    Random::shared() = Random();
    Folders::data = scratchFolder + "/data";
    Preferences::open(Folders::data + "/preferences.json");
    mountContent();
    // The source is mounted while still empty; `addFile` fills the same object later.
    Resources::mount(addedFiles);
}

EngineTest::~EngineTest() {
    // Shutting down comes before the listener is removed and the errors are checked, so errors
    // logged on the way out still fail the test. The listener holds `this` and must not outlive
    // it.
    FrameLoop::shutDown();
    if (Display::hasGraphics()) Display::close();
    Log::written.clear();
    EXPECT_THAT(errors, IsEmpty()) << "Errors were logged that the test didn't take.";
    EXPECT_TRUE(removePath(scratchFolder));
}

void EngineTest::frame(float seconds, Drawing drawing) {
    if (drawing == Drawing::draw) {
        openDisplay();
        Display::clear();
    }
    FrameLoop::step(seconds, drawing);
}

void EngineTest::frames(int count) {
    for (int i = 0; i < count; ++i) frame();
}

// Rounds to whole frames: half a second is 30 of them, 0.01 seconds is one, and 0.008 is none.
void EngineTest::runFor(float seconds) { frames(roundHalfAway(seconds / frameSeconds)); }

void EngineTest::addFile(const std::string& file, std::string bytes) { addedFiles->files[file] = std::move(bytes); }

Ref<SceneObject> EngineTest::spawn(std::string_view templateText, const Ref<SceneObject>& parent) {
    const Ref<SceneObject> object = *readTemplate(templateText, "test");
    object->setParent(parent, Keep::localPose);
    return object;
}

List<std::string> EngineTest::play(std::string_view script) {
    List<std::string> printed;
    ScriptedPlayer player({nullptr, [this](Drawing drawing) { frame(frameSeconds, drawing); }});
    player.output = {nullptr, [&printed](const std::string& line) { printed.add(line); }};
    const Result<> played = player.play(script);
    // A failed step is recorded without ending the test, and the lines printed up to then are
    // still returned.
    EXPECT_TRUE(played) << played.error();
    return printed;
}

Image EngineTest::screenshot(std::string_view name) {
    // A screenshot moves the clocks on by one frame.
    frame(frameSeconds, Drawing::draw);
    Image image = Display::capture();
    if (!name.empty()) EXPECT_TRUE(writeFile(concat(programFolder(), "/shots/", name, ".png"), image.encodePng()));
    return image;
}

void EngineTest::openDisplay() {
    if (Display::hasGraphics()) return;
    if (const Result<> opened = Display::open(DisplayMode::headless, "Test"); !opened) throw Fault(opened.error());
}
