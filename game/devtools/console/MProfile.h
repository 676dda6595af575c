#pragma once
#include "game/devtools/gui/GUILayoutExt.h"
#include "game/foundation/CDaemonOf.h"

/// The time that one piece of code has taken since the last reset.
class ProfilerRecording {
public:
    explicit ProfilerRecording(std::string id = "") : id(std::move(id)) {}

    /// These log a start or a stop that comes twice in a row.
    void Start();
    void Stop();
    void Reset() { *this = ProfilerRecording(id); }
    int Count() const { return count; }
    double Seconds() const { return accumulatedTime; }

private:
    void SetStarted(bool isStarted);

    std::string id;
    int count = 0;
    double startTime = 0, accumulatedTime = 0;
    bool started = false;
};

/// A box with the frame rate and, in detail, the device, the loaded objects, the memory and what has been timed:
///
///     MProfile::Begin("Paths");
///     …
///     MProfile::End("Paths");
///
/// The server can switch it on for battles in any build. Once it exists, holding the upper left corner of the screen
/// for three seconds switches it too.
class MProfile : public CDaemonOf<MProfile> {
public:
    static void Active(bool on);
    static bool IsActive() { return hasInstance() && Instance()->m_bActive; }
    /// These do nothing while it is off.
    static void Begin(const std::string& id);
    static void End(const std::string& id);
    /// The calls that have led here, innermost first and without the first `skip`, separated by " / ".
    static std::string GetCallStack(int skip = 1);

    /// Each lists the loaded assets of its kind on the standard output, largest first, and marks those that are new
    /// since its last call.
    void DumpTextureInfo();
    void DumpAnimationInfo();
    void DumpAudio();
    /// The lines about the graphics driver, which the box itself leaves out.
    static std::string GraphicSystemInfo();

    bool Detail = false;
    /// The table of timings also goes to the standard output.
    bool ProfileToConsole = false;

private:
    static const Type description;

    void whenCreated() override;
    void update() override;
    void drawGui() override;

    void Centre();
    void FollowCorner();
    /// Closes a period of measuring.
    void _OnInterval();
    void Describe();
    std::string TakeRecordTable(double seconds);
    template<class T, class F> void Dump(const std::string& title, std::int64_t listedAboveBytes, F details);

    bool m_bActive = false;
    /// The period that is being measured, and since when the corner has been held; in real time.
    double m_fPeriodStart = Clocks::real(), m_fBtnPressedTime = 0;
    int m_iFrames = 0;
    float m_fFPS = 0;
    Dictionary<std::string, ProfilerRecording> recordings;
    std::string m_sRecordTable, m_sInfo;
    GUILayoutExt::Window m_window;

    /// By title, the names that the last dump has listed.
    Dictionary<std::string, List<std::string>> m_dumpedNames;
    int m_iProfilerHitCount = 0;
};
