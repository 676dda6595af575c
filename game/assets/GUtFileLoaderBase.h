#pragma once
#include "engine/net/Download.h"
#include "game/foundation/Engine.h"

namespace GLib {

/// Fetches one whole file from a working directory, which is a folder or a web address.
///
/// A load that has begun always ends in its callback, once and on the main thread: also when it stalls, is cancelled or
/// loses its scene.
class GUtFileLoaderBase : public Object {
public:
    /// The error is empty after a success.
    using FnOnFileLoaded = Callback<void(GUtFileLoaderBase& loader, const std::string& error)>;
    static constexpr const char* TimeOutError = "Time Out";
    static constexpr const char* CancelledError = "Cancelled";

    virtual bool Load(const std::string& sPath, FnOnFileLoaded fn, bool bAsync) = 0;
    /// The file's bytes; nothing until it has been loaded.
    virtual std::optional<std::string> Context() const { return m_Context; }
    /// Carries the load through to its callback.
    virtual Routine WaitFinish() = 0;
    virtual void Cancel() = 0;

    const std::string& WorkingDirectory() const { return m_WorkingDirectory; }
    virtual void SetWorkingDirectory(std::string directory) { m_WorkingDirectory = std::move(directory); }

    /// Ends the load in the next frame, so that its owner never hears of it in the middle of cancelling, or of a
    /// scene's destruction.
    void ReportCancelled();

    FnOnFileLoaded OnLoadCompelted;

protected:
    std::string AddressOf(std::string_view fileName) const;
    /// Waits until the download is done or has made no progress for that long.
    Routine WatchProgress(Ref<Download> download, float stallSeconds);
    void Complete(const std::string& error);

    std::string m_WorkingDirectory;
    std::optional<std::string> m_Context;

private:
    Routine CallNextFrame(FnOnFileLoaded fn);
};

} // namespace GLib
