#pragma once
#include "game/model/LobbyCharacterType.h"
#include "game/model/player/PlayerTopic.h"

/// What the screens remember while the player is logged in. The server knows none of it.
class PlayerVisit : public PlayerTopic<PlayerVisit> {
public:
    /// The building at which the lobby puts the player next time, also after a restart.
    void RememberPosition(LobbyCharacterType building);
    LobbyCharacterType SetCharacterPosition() const;
    bool newLobbyTempControl() const { return _newLobbyTempControl; }
    void SetNewLobbyTempControl(bool controls) { _newLobbyTempControl = controls; }

    bool _newLobbyTempControl = false; ///< the lobby screen has set itself up
    bool _newLobbyPvpclick = false;
    bool _guildbegnotify = false;
    int m_iQuestResetType = 0; ///< the quest window's tab
    double keeponlinetime = 0; ///< seconds online today
    /// The items got last, for the "new" markers.
    Dictionary<std::string, Ref<Item>> m_newGotItemList;
};
