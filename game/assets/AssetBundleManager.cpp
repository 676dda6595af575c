/*
 * Starts a download for a bundle name that has no unit yet and hands the same unit to those who
 * ask later. GetAssetBundle records the unit, and AwaitDownload waits on its own; success runs the
 * finished handlers before the one-time ones, while a failure drops the entry.
 */
#include "game/assets/AssetBundleManager.h"

#include "game/assets/GUtAssetBundleLoader.h"

DESCRIBE(AssetBundleManager)

void AssetBundleManager::WWWUnit::AsyncMethod(const Handler& handler) {
    m_AsyncMethod += handler;
    // AwaitDownload runs the list just once, so a handler that comes later must be run here.
    if (www->bundle()) RunAsyncMethod();
}

Ref<AssetBundleManager::WWWUnit> AssetBundleManager::GetAssetBundle(const std::string& bundleName,
                                                                    const std::string& url) {
    // The name alone is the key: a later call with another url still gets the first unit.
    if (const Ref<WWWUnit> known = WWWDictionary.valueOr(bundleName)) return known;
    const Ref<WWWUnit> unit = WWWDictionary[bundleName] = make<WWWUnit>();
    unit->www = BundleDownload::start(url + GLib::GUtAssetBundleLoader::FileNameOf(bundleName), 1);
    // The unit outlives this scene's manager, so its download must too.
    AwaitDownload(bundleName, unit).start();
    return unit;
}

Routine AssetBundleManager::AwaitDownload(std::string bundleName, Ref<WWWUnit> unit) {
    co_await unit->www;
    if (unit->www->bundle()) {
        unit->OnFinished();
        unit->RunAsyncMethod();
    } else {
        logWarning("The bundle ", bundleName, " was not loaded: ", unit->www->error());
        OnDownLoadError(bundleName);
    }
}
