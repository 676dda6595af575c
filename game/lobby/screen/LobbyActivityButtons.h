#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ActivityQuestMain;
class LobbynewButton;

/// Makes a button in the lobby's top row for each event that runs.
class LobbyActivityButtons : public Component {
public:
    /// Makes them all anew. Activities that are over leave the player's record.
    void SetActivityButton();

    Ref<GridLayout> TopButtonGroup;

private:
    static const Type description;

    Ref<LobbynewButton> AddButton();
    void AddQuestButtons(const Ref<ActivityQuestMain>& activity);

    List<Ref<LobbynewButton>> lobbyNewBtnList;
};
