#pragma once
#include "engine/net/BundleDownload.h"
#include "game/assets/GUtFileLoaderBase.h"

class AssetLoader;

namespace GLib {

/// Fetches one bundle through the download cache. All loaders share one queue, which lives as long as the scene.
/// A download that is slow but moving never times out; one that stands still for a minute does.
class GUtAssetBundleLoader : public GUtFileLoaderBase {
public:
    /// The name of a bundle's file, in addresses and in the cache.
    static std::string FileNameOf(std::string_view bundleName);

    /// Always true, and always asynchronous.
    bool Load(const std::string& bundleName, FnOnFileLoaded fn, bool bAsync = true) override;
    Routine WaitFinish() override;
    /// A loader that hasn't started yet is left alone.
    void Cancel() override;
    /// Sends a running loader back to the front of the queue, to start from the beginning.
    void Pause();
    /// Lets go of the download without a word to anyone.
    void Reset();

    /// These have something only while the callback runs.
    Ref<Bundle> AssetBundle() const { return m_Www ? m_Www->bundle() : nullptr; }
    std::string_view DataBytes() const { return m_Www ? std::string_view(m_Www->bytes()) : ""; }

    static void CancelAll();
    static void PauseAll();
    static void ResumeAll();

    std::string BundleName;
    int Version = -1;
    /// What the list of bundles says of its size; 0 when it says nothing.
    std::int64_t ListedBytes = 0;
    Value UserData;
    /// The width of the queue, if this loader is the one that makes it; -1 for `ConcurrentWorker`.
    int WorkerCount = -1;

    static inline int ConcurrentWorker = 5;
    /// Carries the queue; made by the first `Load` in a scene.
    static inline Ref<SceneObject> AssistObject;

private:
    static constexpr float m_Timeout = 60;

    static Ref<AssetLoader> Queue();
    void DropRequest();

    Ref<BundleDownload> m_Www;
};

} // namespace GLib
