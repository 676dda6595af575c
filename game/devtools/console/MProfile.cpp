/*
 * Measures the frame rate and the time spent between Begin and End, and shows them in a small
 * window with facts about device, objects and memory. Begin and End fill recordings while the
 * profiler is active. In update, _OnInterval turns them into a table when a period is over, and
 * Describe builds the text that drawGui shows until the next change. Separately, the buttons log
 * the loaded assets of one kind, compared with the previous dump of that kind.
 */
#include "game/devtools/console/MProfile.h"

#include "engine/animation/AnimationClip.h"
#include "engine/audio/SoundClip.h"
#include "engine/devgui/Diagnostics.h"
#include "engine/device/Device.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "game/devtools/console/Reflection.h"
#include "game/devtools/gui/Swipe.h"
#include "game/foundation/CDaemon.h"
#include "game/foundation/logging/GUtDebug.h"
#include "game/foundation/time/DateTime.h"
#include "game/session/Main.h"

#include <chrono>

DESCRIBE(MProfile, Detail, ProfileToConsole, Active, IsActive, Begin, End, GetCallStack, DumpTextureInfo,
         DumpAnimationInfo, DumpAudio, GraphicSystemInfo, ("private"), m_bActive, m_fPeriodStart, m_fBtnPressedTime,
         m_iFrames, m_fFPS, recordings, m_sRecordTable, m_sInfo, m_window, m_dumpedNames, m_iProfilerHitCount)

namespace {

constexpr double refreshSeconds = 1.5, cornerHoldSeconds = 3;
constexpr float cornerPixels = 50, boxWidth = 190;

/// The real clock may be driven by hand, and then stands still within a frame.
double MachineSeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

std::string Block(const Dictionary<std::string, std::string>& facts) {
    std::string lines = "\n" + std::string(49, '=');
    for (const auto& [name, value] : facts) lines += formatText("\n{0,-31}{1}", name + ":", value);
    return lines;
}

std::string DeviceBlock() {
    const DeviceFacts& device = Device::facts();
    // A guest logs in with nothing but the identifier.
    return Block({{"SystemInfo.deviceUID", Reflection::Masked(Main::GetMachineID())},
                  {"SystemInfo.deviceModel", device.model},
                  {"SystemInfo.processorType", Diagnostics::processorName()},
                  {"SystemInfo.processorCount", concat(device.processorCount)},
                  {"SystemInfo.systemMemorySize", concat(device.memoryMegabytes, " MB")}});
}

template<class T> std::string CountOf(const List<Ref<Object>>& all) { return concat(Diagnostics::only<T>(all).size()); }

std::string ObjectBlock() {
    const List<Ref<Object>> all = Diagnostics::loadedObjects();
    return Block({{"All", concat(all.size())},
                  {"Textures", CountOf<Texture>(all)},
                  {"AudioClips", CountOf<SoundClip>(all)},
                  {"Meshes", CountOf<Mesh>(all)},
                  {"Materials", CountOf<Material>(all)},
                  {"Animations", CountOf<AnimationClip>(all)},
                  {"GameObjects", CountOf<SceneObject>(all)},
                  {"Components", CountOf<Component>(all)}});
}

std::string MemoryBlock() {
    // Whole kilobytes, with the remainder dropped: 5000 bytes count as 4 KB.
    const auto size = [](std::int64_t bytes) { return formatText("{0:N0} KB ({1:N0} Bytes)", bytes / 1024, bytes); };
    return Block({{"Private memory", size(Diagnostics::privateBytes())},
                  {"Heap reserved", size(Diagnostics::heapBytesReserved())},
                  {"Heap in use", size(Diagnostics::heapBytesInUse())}});
}

} // namespace

// A second start without a stop logs an error and counts as another call. The time since the first
// start is lost, because startTime is overwritten.
void ProfilerRecording::Start() {
    SetStarted(true);
    ++count;
    startTime = MachineSeconds();
}

void ProfilerRecording::Stop() {
    // A stop without a start adds no time, and is reported by SetStarted.
    if (started) accumulatedTime += MachineSeconds() - startTime;
    SetStarted(false);
}

void ProfilerRecording::SetStarted(bool isStarted) {
    // The exchange gives the former state. If that equals the new one, a start or a stop is
    // missing.
    if (std::exchange(started, isStarted) == isStarted)
        logError("ProfilerRecording start/stops not balanced for '", id, "'");
}

void MProfile::Active(bool on) {
    MProfile& profiler = *Instance();
    profiler.m_bActive = on;
    // Dropping the recordings means that one left running can't carry its old start into the next
    // activation.
    if (!on) profiler.recordings.clear();
    profiler.Describe();
}

void MProfile::Begin(const std::string& id) {
    if (!IsActive()) return;
    auto& recordings = Instance()->recordings;
    if (!recordings.contains(id)) recordings[id] = ProfilerRecording(id);
    recordings[id].Start();
}

void MProfile::End(const std::string& id) {
    // A label without a recording is passed over in silence. That happens when the profiler was
    // switched on, or a level was loaded, between Begin and End.
    if (ProfilerRecording* recording = IsActive() ? Instance()->recordings.find(id) : nullptr) recording->Stop();
}

std::string MProfile::GetCallStack(int skip) {
    List<std::string> calls;
    // Leaves out the first skip lines: with 2, the counter falls to 1, 0 and then -1, so the third
    // line is the first one kept.
    for (const std::string& line : split(StackTrace::here().text(), "\n", EmptyPieces::drop))
        if (--skip < 0) calls.add(std::string(trim(line)));
    return join(calls, " / ");
}

std::string MProfile::GraphicSystemInfo() { return Block(Diagnostics::graphicsFacts()); }

void MProfile::whenCreated() {
    // FollowCorner dereferences the Swipe instance in every update, so it has to exist by then.
    Swipe::Create();
    Centre();
    CDaemon::onLevelWasLoaded += {this, [this] { recordings.clear(); }};
}

void MProfile::Centre() { m_window.rect = {(DevGui::screenSize().x - boxWidth) / 2, 0}; }

void MProfile::update() {
    FollowCorner();
    // Counted before the interval is checked, so m_iFrames is at least 1 when the table divides by
    // it.
    ++m_iFrames;
    if (Clocks::real() >= m_fPeriodStart + refreshSeconds) _OnInterval();
}

void MProfile::FollowCorner() {
    const Swipe& finger = *Swipe::Instance();
    const bool isHeld = finger.isTouching() && Rect{0, 0, cornerPixels, cornerPixels}.contains(finger.currentPosition);
    if (isHeld && Clocks::real() - m_fBtnPressedTime <= cornerHoldSeconds) return;
    // While the corner isn't held, this follows the clock, and so it marks when a hold began. It
    // is also set anew when the hold has lasted long enough, so a finger that stays there switches
    // again after the same time.
    m_fBtnPressedTime = Clocks::real();
    if (!isHeld) return;
    Centre();
    Active(!m_bActive);
}

void MProfile::_OnInterval() {
    const double seconds = Clocks::real() - std::exchange(m_fPeriodStart, Clocks::real());
    // 90 frames in 1.5 seconds give 60 FPS.
    m_fFPS = static_cast<float>(m_iFrames / seconds);
    // The table divides by m_iFrames, so it has to be taken before the count goes back to 0.
    m_sRecordTable = TakeRecordTable(seconds);
    m_iFrames = 0;
    if (Detail && ProfileToConsole && !m_sRecordTable.empty()) GLib::GUtDebug::Print(m_sRecordTable);
    Describe();
}

void MProfile::Describe() {
    if (!m_bActive) return;
    // The rate is 0 until the first interval is over, and the test also keeps the division from
    // meeting that 0.
    m_sInfo = m_fFPS > 0 ? formatText("{0:F2} FPS ({1:F2} ms/frame)", m_fFPS, 1000 / m_fFPS) : "Measuring...";
    if (Detail) m_sInfo += DeviceBlock() + ObjectBlock() + MemoryBlock() + m_sRecordTable;
}

std::string MProfile::TakeRecordTable(double seconds) {
    constexpr std::string_view columns = "\n{0,-10}{1,-10}{2,-10}{3,-10}{4}";
    // Goes over the keys and not over recordings itself, since it erases from there. What remains
    // has at least one call, which the division by calls below relies on.
    for (const std::string& id : recordings.keys())
        if (recordings[id].Count() == 0) recordings.erase(id);
    if (recordings.empty()) return "";

    List<std::string> ids = recordings.keys();
    // Negated, so that the label with the most time comes first.
    std::ranges::sort(ids, {}, [this](const std::string& id) { return -recordings[id].Seconds(); });
    std::string table = Block({}) + formatText(columns, "Total", "MS/frame", "Calls/fra", "MS/call", "Label");
    for (const std::string& id : ids) {
        ProfilerRecording& recording = recordings[id];
        // 0.03 seconds over 180 calls, in 1.5 seconds with 90 frames, make 30 ms. That is 30 / 10
        // / 1.5 = 2% of the time, 0.333 ms and 2 calls per frame, and 0.1667 ms per call.
        const double ms = recording.Seconds() * 1000, calls = recording.Count();
        table +=
            formatText(columns, formatText("{0:0.000}%", ms / 10 / seconds), formatText("{0:0.000}ms", ms / m_iFrames),
                       formatText("{0:0.000}", calls / m_iFrames), formatText("{0:0.0000}ms", ms / calls), id);
        recording.Reset();
    }
    return table;
}

void MProfile::drawGui() {
    constexpr float buttonWidth = 22;
    if (!m_bActive) return;
    m_window.Begin("##Profiler", 0);
    if (DevGui::button(Detail ? "-" : "+", buttonWidth)) {
        Detail = !Detail;
        // Rebuilds the text at once, which would otherwise keep its old form until the interval
        // ends.
        Describe();
    }
    for (const auto& [letter, dump] : {std::pair("m", &MProfile::DumpTextureInfo),
                                       {"a", &MProfile::DumpAnimationInfo},
                                       {"w", &MProfile::DumpAudio}}) {
        DevGui::sameLine(2);
        if (DevGui::button(letter, buttonWidth)) (this->*dump)();
    }
    DevGui::label(m_sInfo);
    m_window.End();
}

// Dumps

template<class T, class F> void MProfile::Dump(const std::string& title, std::int64_t listedAboveBytes, F details) {
    List<Ref<T>> assets = Diagnostics::only<T>(Resources::loaded());
    std::ranges::sort(assets, {}, [](const Ref<T>& asset) { return -Diagnostics::bytesOf(*asset); });
    // Takes the names of the previous dump and leaves an empty list to be filled below. The first
    // dump of a title finds no earlier names, so its assets count as new.
    const List<std::string> earlier = std::exchange(m_dumpedNames[title], {});
    std::string lines;
    std::int64_t total = 0;
    for (const Ref<T>& asset : assets) {
        const std::int64_t bytes = Diagnostics::bytesOf(*asset);
        // Assets are told apart by name alone, so another one with a name from the previous dump
        // isn't marked as new.
        const bool isNew = !earlier.contains(m_dumpedNames[title].add(asset->name));
        // New assets are listed whatever their size, and known ones if they are above the limit.
        // The total includes those left out.
        if (isNew || bytes > listedAboveBytes)
            lines += formatText("{0,12:N0} {1} {2,3}  {3}\n", bytes, details(*asset), isNew ? "new" : "", asset->name);
        total += bytes;
    }

    std::string released;
    for (const std::string& name : earlier)
        if (!m_dumpedNames[title].contains(name)) released += formatText("{0,12} {1}\n", "---", name);
    // The three kinds of dump share one running number, which shows their order in the log.
    GLib::GUtDebug::Print(formatText("\n###{0,3}  {1}({2}) ###{3}KB ###{4}\n{5}{6}{7}", m_iProfilerHitCount++, title,
                                     assets.size(), total / 1024, DateTime::now().format("HH:mm:ss"), lines,
                                     released.empty() ? "" : "###Released\n", released));
}

void MProfile::DumpTextureInfo() {
    constexpr int smallBytes = 5000;
    Dump<Texture>("Textures", smallBytes,
                  [](const Texture& each) { return formatText("{0,4}/{1,4}", each.width(), each.height()); });
}

void MProfile::DumpAnimationInfo() {
    // With -1 as the limit, even a clip of 0 bytes is listed.
    Dump<AnimationClip>("Animations", -1,
                        [](const AnimationClip& each) { return formatText("{0:00.0000}", each.lengthSeconds); });
}

void MProfile::DumpAudio() {
    Dump<SoundClip>("Audios", -1, [](const SoundClip& each) {
        return formatText("{0:00.00}/{1,4}", each.lengthSeconds(), each.channels);
    });
}
