/*
 * Downloads a file, either blocking or in a routine that a helper component runs on a scene object
 * of its own. Both ways end in Finish, which releases the download and the helper and then calls
 * back. Cancel releases them too, but reports in the next frame. WaitFinish gives up when m_Www is
 * empty after its wait.
 */
#include "game/assets/GUtFileLoaderWww.h"

#include "engine/net/WebAddress.h"

namespace GLib {

DESCRIBE(WWWAssistLoader, ("private"), m_Loader)

bool GUtFileLoaderWww::Load(const std::string& sPath, FnOnFileLoaded fn, bool bAsync) {
    return LoadFrom(AddressOf(escapeFormValue(sPath)), std::move(fn), bAsync);
}

bool GUtFileLoaderWww::LoadFrom(const std::string& address, FnOnFileLoaded fn, bool bAsync) {
    OnLoadCompelted = std::move(fn);
    if (bAsync) {
        // Must come before the helper's LoadWWW, since WaitFinish picks up m_Www as it starts.
        m_Www = Download::start(address);
        assistObject = SceneObject::create("__WWWAssistObject__");
        assistObject->add<WWWAssistLoader>()->LoadWWW(this);
    } else {
        Finish(downloadNow(address, timeOutSeconds));
    }
    return true;
}

Routine GUtFileLoaderWww::WaitFinish() {
    // Its own reference, because Cancel may empty m_Www during the wait.
    const Ref<Download> download = m_Www;
    if (download) co_await WatchProgress(download, timeOutSeconds);
    if (!m_Www) co_return;

    if (!download->isDone()) Finish(Failure{TimeOutError});
    else if (!download->error().empty()) Finish(Failure{download->error()});
    else Finish(download->bytes());
}

void GUtFileLoaderWww::Cancel() {
    Release();
    ReportCancelled();
}

void GUtFileLoaderWww::Finish(const Result<std::string>& bytes) {
    Release();
    if (bytes) m_Context = *bytes;
    else logWarning(bytes.error());
    Complete(bytes.error());
}

void GUtFileLoaderWww::Release() {
    if (m_Www) std::exchange(m_Www, nullptr)->abort();
    // Destroying the helper leads through its whenDestroyed to Cancel and back here; the field is
    // emptied first, so the second pass finds nothing to destroy.
    if (assistObject) std::exchange(assistObject, nullptr)->destroy();
}

bool GUtFileLoaderHttp::Load(const std::string& sPath, FnOnFileLoaded fn, bool bAsync) {
    if (m_WorkingDirectory.empty()) logWarning("The application's data path is missing.");
    return LoadFrom(AddressOf(sPath), std::move(fn), bAsync);
}

void WWWAssistLoader::LoadWWW(const Ref<GUtFileLoaderWww>& loader) {
    m_Loader = loader;
    run(loader->WaitFinish());
}

void WWWAssistLoader::whenDestroyed() {
    if (m_Loader) m_Loader->Cancel();
}

} // namespace GLib
