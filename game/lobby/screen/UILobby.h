#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The screen over the lobby town.
class UILobby : public Component {
public:
    /// None outside the lobby.
    static Ref<UILobby> Instance() { return instance; }

    /// Shows the button that leads to the arena and to ARAM.
    void OpenAramButton();

    // The player model calls these when what the lobby's own badges show has changed.
    void SetItemBagHint();
    void SetGachaHint();
    void RefreshTopHints();
    void SetFirstChargeNotify();
    void SetIActivityRedNotifyNotify();

    Ref<Button> PVPOpenBtn;

    bool ShowMenu2 = false; ///< the bottom sub-menu is unfolded
    bool firstChargeNotify = false;
    bool activityNotify = false;

private:
    static const Type description;

    void whenCreated() override { instance = this; }
    void whenDestroyed() override;

    static inline Ref<UILobby> instance;
};
