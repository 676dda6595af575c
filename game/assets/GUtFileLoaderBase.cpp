/*
 * Holds what the loaders share: building an address, watching a download for a standstill, and
 * ending a load. Complete and ReportCancelled both take the callback out of its field, so
 * whichever comes first uses it up and the other finds nothing to call.
 */
#include "game/assets/GUtFileLoaderBase.h"

#include "game/foundation/time/GameTimer.h"

namespace GLib {

void GUtFileLoaderBase::ReportCancelled() {
    if (OnLoadCompelted) CallNextFrame(std::exchange(OnLoadCompelted, nullptr)).start();
}

Routine GUtFileLoaderBase::CallNextFrame(FnOnFileLoaded fn) {
    co_await nextFrame();
    fn(*this, CancelledError);
}

std::string GUtFileLoaderBase::AddressOf(std::string_view fileName) const {
    const bool needsSlash = !m_WorkingDirectory.empty() && !m_WorkingDirectory.ends_with('/');
    const bool hasScheme = containsText(m_WorkingDirectory, "://");
    const std::string address = concat(hasScheme ? "" : "file://", m_WorkingDirectory, needsSlash ? "/" : "", fileName);
    logInfo("Load form:", address);
    return address;
}

Routine GUtFileLoaderBase::WatchProgress(Ref<Download> download, float stallSeconds) {
    GameTimer watchdog(stallSeconds);
    for (std::int64_t seen = 0; !download->isDone(); co_await nextFrame()) {
        if (download->receivedBytes() > seen) {
            seen = download->receivedBytes();
            watchdog.Reset();
        } else if (watchdog.Elapsed()) {
            // Nothing is returned to tell a standstill from an end; callers ask isDone.
            co_return;
        }
    }
}

// A callback that fails must not keep the loader from tidying up.
void GUtFileLoaderBase::Complete(const std::string& error) {
    // Emptied first, so that a load begun inside the callback can store its own.
    const FnOnFileLoaded fn = std::exchange(OnLoadCompelted, nullptr);
    guarded("The callback of a file load", [&] { fn.callIfSet(*this, error); });
}

} // namespace GLib
