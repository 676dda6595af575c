#pragma once
#include "game/foundation/DateTime.h"
#include "game/ui/framework/HintTypes.h"
#include "game/ui/framework/manager/BackAction.h"
#include "game/ui/framework/manager/RichText.h"
#include "game/ui/framework/screen/DesignScreen.h"

class Item;

/// The one window manager. Each of its topics is a class of its own in manager/, and they form a chain that begins with
/// `WindowStack`; topics without state are side bases. A topic reaches a later one through `CUIManager::Instance()`.
class CUIManager : public BackAction, public RichText, public DesignScreen {
public:
    void ShowRewardDialog(const std::string& OK, const std::string& Title, const List<Ref<Item>>& items,
                          bool addToPlayer, Action onClose, bool isBlackShop);
    void ShowRuvoCardRewardDialog(const std::string& Title, const std::string& OK, Action onClose, int money,
                                  const std::string& number, const std::string& code);
    /// A line that floats by.
    void ShowAlertMessage(const std::string& text) { onAlert(text); }
    void ShowMaintain(const std::string& content, const std::string& time, const std::string& url);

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

    void update() override;
};
