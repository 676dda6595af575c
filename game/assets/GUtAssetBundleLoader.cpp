/*
 * Puts bundle loads into a queue carried by a scene object and fetches them when their turn comes.
 * Load hands the loader to the queue, which runs WaitFinish; that starts the download, watches it,
 * gives up the place and calls back. The field m_Www marks the current attempt: Cancel, Pause and
 * Reset empty it, and a routine that no longer finds its own download there ends silently.
 */
#include "game/assets/GUtAssetBundleLoader.h"

#include "engine/assets/BundleCache.h"
#include "engine/net/WebAddress.h"
#include "game/assets/AssetLoader.h"

namespace GLib {

std::string GUtAssetBundleLoader::FileNameOf(std::string_view bundleName) {
    return escapeFormValue(concat(bundleName, ".vantor3d"));
}

bool GUtAssetBundleLoader::Load(const std::string& bundleName, FnOnFileLoaded fn, bool) {
    BundleName = bundleName;
    OnLoadCompelted = std::move(fn);
    if (!Queue()) {
        AssistObject = SceneObject::create("__AssetLoader__");
        AssistObject->add<AssetLoader>()->ConcurrentWorker = WorkerCount == -1 ? ConcurrentWorker : WorkerCount;
    }
    Queue()->LoadWWW(this);
    return true;
}

Routine GUtAssetBundleLoader::WaitFinish() {
    while (!BundleCache::shared().isReady()) co_await nextFrame();
    const Ref<BundleDownload> download = m_Www =
        BundleDownload::start(AddressOf(FileNameOf(BundleName)), Version, ListedBytes);
    co_await WatchProgress(download, m_Timeout);
    if (m_Www != download) co_return; // cancelled or paused

    // The place is given up before the callback, which may itself put new loads in the queue.
    if (Queue()) Queue()->LoadFinished(this);
    // A download that isn't done by now has stood still for m_Timeout seconds.
    Complete(download->isDone() ? download->error() : TimeOutError);
    // The download is kept until here so that AssetBundle and DataBytes work inside the callback.
    // If the callback has already replaced or dropped it, there is nothing left to do.
    if (m_Www == download) DropRequest();
}

void GUtAssetBundleLoader::Cancel() {
    if (!m_Www) return;
    if (Queue()) Queue()->Cancel(this);
    DropRequest();
    ReportCancelled();
}

void GUtAssetBundleLoader::Pause() {
    if (!m_Www || !Queue()) return;
    Queue()->Pause(this);
    DropRequest();
}

void GUtAssetBundleLoader::Reset() {
    DropRequest();
    m_WorkingDirectory.clear();
    BundleName.clear();
    UserData = {};
}

void GUtAssetBundleLoader::CancelAll() {
    if (Queue()) Queue()->CancelAll();
}

void GUtAssetBundleLoader::PauseAll() {
    if (Queue()) Queue()->PauseAll();
}

void GUtAssetBundleLoader::ResumeAll() {
    if (Queue()) Queue()->ResumeAll();
}

Ref<AssetLoader> GUtAssetBundleLoader::Queue() { return AssistObject ? AssistObject->get<AssetLoader>() : nullptr; }

void GUtAssetBundleLoader::DropRequest() {
    // The field is emptied before the abort, so whatever runs during it sees no current request.
    if (m_Www) std::exchange(m_Www, nullptr)->abort();
}

} // namespace GLib
