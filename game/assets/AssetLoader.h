#pragma once
#include "game/assets/GUtAssetBundleLoader.h"

/// The queue of bundle downloads: it starts them in their order, so many at a time.
class AssetLoader : public Component {
public:
    using Loader = Ref<GLib::GUtAssetBundleLoader>;

    void LoadWWW(const Loader& loader);
    void LoadFinished(const Loader& loader) { m_WorkingList.remove(loader); }
    void Cancel(const Loader& loader);
    /// Every loader, running or waiting, reports that it was cancelled.
    void CancelAll();
    void Pause(const Loader& loader);
    void PauseAll();
    void ResumeAll() { Paused = false; }

    /// How many run at once; below 1, all of them.
    int ConcurrentWorker = 2;
    bool Paused = false;

private:
    static const Type description;

    void update() override;
    void whenDestroyed() override { CancelAll(); }
    void Start(const Loader& loader);

    List<Loader> m_LoaderList;
    List<Loader> m_WorkingList;
};
