#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class BundleDownload;
}

/// Stands in for an object from a downloadable bundle: it puts a copy of that object under its own, and holds back
/// calls until then. The scene needs an `AssetBundleManager`.
class ProxyObject : public Component {
public:
    using Handler = Callback<void(SceneObject& proxy)>;

    /// The copy, or nothing while it is on its way; the first call starts the load.
    Ref<SceneObject> Asset();
    const std::string& GetURL() const { return AssetPath; }
    /// Runs once the copy exists.
    void AsyncMethod(const Handler& handler);
    /// Sends the message to the proxy's own object once the load is over.
    void AsyncMethod(const std::string& methodName, const Value& value);

    std::string AssetPath = "http://127.0.0.1/assets/";
    std::string AssetBundleName; ///< empty: the object's name
    std::string AssetName;       ///< empty: the bundle's name
    List<Ref<Object>> AssetBundleList;
    bool InstanceAtStart = true;

private:
    struct message {
        std::string MethodName;
        engine::Value Value;
    };
    static const Type description;

    void whenStarted() override;
    void LoadAsync(BundleDownload& www);
    void RunAsyncMethod_();
    void RunAsyncMethodInQueue_();

    bool m_loaded = false;
    Ref<SceneObject> m_copy;
    Event<void(SceneObject&)> m_AsyncMethod;
    List<message> m_messages;
};
