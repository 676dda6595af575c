#pragma once
#include "game/foundation/Singleton.h"

class WindowDialog;

/// The one window manager.
class CUIManager : public Singleton<CUIManager> {
public:
    // Dialogs. Their texts are localised already; an empty button text stands for the usual one.

    Ref<SceneObject> ShowMessage(const std::string& OK, const std::string& Title, const std::string& Text,
                                 Action fn = {});
    Ref<SceneObject> ShowDialog(const std::string& OK, const std::string& Cancel, const std::string& Title,
                                const std::string& Text, Action fnOK, Action fnCancel = {});
    void ShowMaintain(const std::string& content, const std::string& time, const std::string& url);

    // The "connecting" overlay stays for as long as any key is open.

    void UIConnect(const std::string& path, float delay = 0, const std::string& text = {});
    void CloseConnect(const std::string& path);
    bool IsAnyConnectCount() const;
    /// Shows the reconnect prompt or joins it; `fn` runs when it closes.
    void UIReconnect(Action fn);

private:
    static const Type description;

    Dictionary<std::string, int> m_dictConnect;
    Ref<WindowDialog> m_uiReconnect;
};
