#pragma once
#include "game/foundation/DateTime.h"
#include "game/foundation/Singleton.h"
#include "game/ui/framework/HintTypes.h"

class Item;
class WindowDialog;

/// The one window manager.
class CUIManager : public Singleton<CUIManager> {
public:
    // Dialogs. Their texts are localised already; an empty button text stands for the usual one.

    Ref<SceneObject> ShowMessage(const std::string& OK, const std::string& Title, const std::string& Text,
                                 Action fn = {});
    Ref<SceneObject> ShowDialog(const std::string& OK, const std::string& Cancel, const std::string& Title,
                                const std::string& Text, Action fnOK, Action fnCancel = {});
    Ref<SceneObject> ShowDialogForReName(const std::string& OK, const std::string& Cancel, const std::string& Title,
                                         const std::string& Text, Action fnOK, Action fnCancel = {}) {
        return ShowDialog(OK, Cancel, Title, Text, std::move(fnOK), std::move(fnCancel));
    }
    /// An `InputDialog` without a cancel button.
    Ref<SceneObject> ShowStartRenameInputDialog(const std::string& OK, const std::string& Cancel,
                                                const std::string& Title, const std::string& InputText, Action fn);
    void ShowRewardDialog(const std::string& OK, const std::string& Title, const List<Ref<Item>>& items,
                          bool addToPlayer, Action onClose, bool isBlackShop);
    void ShowRuvoCardRewardDialog(const std::string& Title, const std::string& OK, Action onClose, int money,
                                  const std::string& number, const std::string& code);
    /// A line that floats by.
    void ShowAlertMessage(const std::string& text) { onAlert(text); }
    void ShowMaintain(const std::string& content, const std::string& time, const std::string& url);

    // The "connecting" overlay stays for as long as any key is open.

    void UIConnect(const std::string& path, float delay = 0, const std::string& text = {});
    void CloseConnect(const std::string& path);
    bool IsAnyConnectCount() const;
    /// Shows the reconnect prompt or joins it; `fn` runs when it closes.
    void UIReconnect(Action fn);

    // Red dots

    /// The player's data have changed: the hero, quest and menu badges look again, and so do those that listen.
    void UpdateHint(UpdateHintType change);
    void UpdateOneTypeHint(UpdateHintType change) { onPlayerChanged(change); }
    void UpdateHintUI(HintType badge) { onBadgeDue(badge); }

    Event<void(const std::string&)> onAlert;
    Event<void(UpdateHintType)> onPlayerChanged;
    Event<void(HintType)> onBadgeDue;
    DateTime m_PVPHintTimeStamp;
    /// Lets the lobby show the buttons of features that have opened.
    Action setLobbyLock;

private:
    static const Type description;

    Dictionary<std::string, int> m_dictConnect;
    Ref<WindowDialog> m_uiReconnect;
};
