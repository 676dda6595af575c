/*
 * Fetches a bundle through AssetBundleManager, puts a copy of one of its objects under this one,
 * and then lets go of the calls held back meanwhile. Asset starts the load and LoadAsync ends it;
 * after that, new calls are dealt with at once.
 */
#include "game/assets/ProxyObject.h"

#include "game/assets/AssetBundleManager.h"

DESCRIBE(ProxyObject, AssetPath, AssetBundleName, AssetName, AssetBundleList, InstanceAtStart, ("private"), m_loaded,
         m_copy, m_AsyncMethod, m_messages)

void ProxyObject::whenStarted() {
    if (InstanceAtStart) Asset();
}

Ref<SceneObject> ProxyObject::Asset() {
    // Without InstanceAtStart there is no copy, even after the load.
    if (m_loaded) return m_copy;
    if (AssetBundleName.empty()) AssetBundleName = object().name;
    AssetBundleManager::Instance()
        ->GetAssetBundle(AssetBundleName, GetURL())
        ->AsyncMethod({this, &ProxyObject::LoadAsync});
    // Already filled if the bundle was there, since AsyncMethod then runs LoadAsync before it
    // returns.
    return m_copy;
}

void ProxyObject::AsyncMethod(const Handler& handler) {
    m_AsyncMethod += handler;
    if (m_loaded) RunAsyncMethod_();
}

void ProxyObject::AsyncMethod(const std::string& methodName, const Value& value) {
    m_messages.add({methodName, value});
    if (m_loaded) RunAsyncMethodInQueue_();
}

// Every call of `Asset` during the download has asked for this once more.
void ProxyObject::LoadAsync(BundleDownload& www) {
    if (isDestroyed() || std::exchange(m_loaded, true)) return;
    // Asset has filled in AssetBundleName by now: with both names empty, an object "tree" loads
    // "tree" from the bundle "tree".
    if (AssetName.empty()) AssetName = AssetBundleName;
    const Ref<SceneObject> source = www.bundle()->load(AssetName, typeOf<SceneObject>()).as<SceneObject>();
    if (!source) logError("The bundle ", AssetBundleName, " has no object ", AssetName, ".");
    if (InstanceAtStart) m_copy = instantiate(source, &object());
    RunAsyncMethod_();
    RunAsyncMethodInQueue_();
}

void ProxyObject::RunAsyncMethod_() {
    // Taken out first, so that each handler runs at most once; without a copy they are dropped.
    const Event<void(SceneObject&)> waiting = std::exchange(m_AsyncMethod, {});
    if (m_copy) waiting(object());
}

void ProxyObject::RunAsyncMethodInQueue_() {
    for (const message& queued : std::exchange(m_messages, {})) object().send(queued.MethodName, {queued.Value});
}
