/*
 * Moves loaders from a waiting list to a working list and runs each one's WaitFinish as a routine.
 * The update fills the free places; a loader gives its place up through LoadFinished, Cancel or
 * Pause.
 */
#include "game/assets/AssetLoader.h"

DESCRIBE(AssetLoader, ConcurrentWorker, ("private"), Paused, m_LoaderList, m_WorkingList)

void AssetLoader::LoadWWW(const Loader& loader) {
    // Without a limit the loader starts at once, even while Paused.
    if (ConcurrentWorker < 1) Start(loader);
    else m_LoaderList.add(loader);
}

void AssetLoader::Cancel(const Loader& loader) {
    m_WorkingList.remove(loader);
    m_LoaderList.remove(loader);
}

void AssetLoader::CancelAll() {
    stopRoutines();
    m_WorkingList.append(std::exchange(m_LoaderList, {}));
    for (const Loader& loader : std::exchange(m_WorkingList, {})) {
        loader->Reset();
        loader->ReportCancelled();
    }
}

void AssetLoader::Pause(const Loader& loader) {
    m_WorkingList.remove(loader);
    m_LoaderList.insert(0, loader);
}

void AssetLoader::PauseAll() {
    if (Paused || m_WorkingList.empty()) return;
    stopRoutines();
    // Goes through a copy, since a loader's Pause calls back into this queue and changes
    // m_WorkingList.
    for (const Loader& loader : List(m_WorkingList)) loader->Pause();
    Paused = true;
}

void AssetLoader::update() {
    while (!Paused && !m_LoaderList.empty() && (ConcurrentWorker < 1 || m_WorkingList.size() < ConcurrentWorker))
        Start(m_LoaderList.removeAt(0));
}

void AssetLoader::Start(const Loader& loader) {
    m_WorkingList.add(loader);
    run(loader->WaitFinish());
}
