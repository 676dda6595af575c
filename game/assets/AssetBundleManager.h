#pragma once
#include "engine/net/BundleDownload.h"
#include "game/foundation/Engine.h"

/// Shares one download of each bundle among all `ProxyObject`s. It acts only in a scene that carries it.
class AssetBundleManager : public Component {
public:
    /// One download with those who wait for it. They hear only of a success.
    class WWWUnit : public Object {
    public:
        using Handler = Callback<void(BundleDownload& www)>;

        void AddFinishedDel(const Handler& handler) { m_OnFinished += handler; }
        void ClearFinishedDel() { m_OnFinished.clear(); }
        void OnFinished() { m_OnFinished(*www); }
        /// Runs once, as soon as the bundle is there; that may be now.
        void AsyncMethod(const Handler& handler);
        void RunAsyncMethod() { std::exchange(m_AsyncMethod, {})(*www); }

        Ref<BundleDownload> www;

    private:
        Event<void(BundleDownload&)> m_OnFinished;
        Event<void(BundleDownload&)> m_AsyncMethod;
    };

    /// The one created last.
    static Ref<AssetBundleManager> Instance() { return instance; }

    Ref<WWWUnit> GetAssetBundle(const std::string& bundleName, const std::string& url);
    /// Forgets the download, so that the next to ask starts a new one.
    void OnDownLoadError(const std::string& bundleName) { WWWDictionary.erase(bundleName); }

private:
    static const Type description;

    void whenCreated() override { instance = this; }
    Routine AwaitDownload(std::string bundleName, Ref<WWWUnit> unit);

    static inline Ref<AssetBundleManager> instance;
    static inline Dictionary<std::string, Ref<WWWUnit>> WWWDictionary;
};
