/*
 * Loads local files, directly or through a loader that the owner's CreateLoader makes.
 * GUtFileLoaderFile reads at once or in a background job, and both ways end in Finish, which keeps
 * the bytes and calls back. GUtFileLoader's Load passes the result on with itself as the sender.
 */
#include "game/assets/GUtFileLoader.h"

#include "engine/core/BackgroundJob.h"

namespace GLib {

bool GUtFileLoaderFile::Load(const std::string& sPath, FnOnFileLoaded fn, bool bAsync) {
    const std::string path = concat(m_WorkingDirectory, "/", sPath);
    if (!fileExists(path)) return false;
    OnLoadCompelted = std::move(fn);
    if (bAsync) (m_Reading = Read(path)).start();
    else Finish(readFile(path));
    return true;
}

Routine GUtFileLoaderFile::WaitFinish() {
    co_await nextFrame();
    co_await m_Reading;
}

void GUtFileLoaderFile::Cancel() {
    // Once the read is stopped it can't reach Finish, so the callback hears only of the
    // cancelling.
    m_Reading.stop();
    m_Context.reset();
    ReportCancelled();
}

void GUtFileLoaderFile::SetWorkingDirectory(std::string directory) {
    if (!folderExists(directory)) throw Fault("The working directory does not exist.");
    m_WorkingDirectory = std::move(directory);
}

Routine GUtFileLoaderFile::Read(std::string path) {
    // Only the reading happens in the background; Finish, and with it the callback, runs in the
    // routine after the wait.
    const auto reading = inBackground([path] { return readFile(path); });
    co_await reading;
    Finish(reading->take());
}

void GUtFileLoaderFile::Finish(Result<std::string> bytes) {
    if (bytes) m_Context = std::move(*bytes);
    Complete(bytes.error());
}

bool GUtFileLoader::Load(const std::string& sPath, FnOnFileLoaded fn, bool bAsync) {
    m_LoaderImpl = CreateLoader();
    // Set before the inner load, because a synchronous one calls back before it returns.
    OnFileLoaded = std::move(fn);
    FileName = sPath;
    return m_LoaderImpl->Load(sPath, {this, &GUtFileLoader::EventFileLoaded_}, bAsync);
}

Routine GUtFileLoader::LoadAndWait(const std::string& sName) {
    m_LoaderImpl = CreateLoader();
    // No callback is passed, so the outcome shows only in Context.
    m_LoaderImpl->Load(sName, nullptr, false);
    return WaitFinish();
}

void GUtFileLoader::EventFileLoaded_(GUtFileLoaderBase&, const std::string& error) {
    OnFileLoaded.callIfSet(*this, error);
}

} // namespace GLib
