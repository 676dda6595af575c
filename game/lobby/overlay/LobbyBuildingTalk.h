#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"
#include "game/model/LobbyCharacterType.h"

class LobbyMain;
class LobbyNameLabels;

/// Lets the player enter the building at which the hero stands: by a button, or by a bubble over the building's name.
class LobbyBuildingTalk : public Component {
public:
    void Listen(const Ref<LobbyMain>& town);
    void OnCharacterTalk();
    /// What that kind of building opens. Nothing when it is closed, which the player is told.
    static Action SelectTalkAction(LobbyCharacterType type);

    Ref<Button> CharacterTalkBtn;
    Ref<LobbyNameLabels> names;

private:
    static const Type description;

    void OpenTalkBtn();
    void CloseTalkBtn();

    Ref<LobbyMain> lobbyMain;
    Ref<Button> TalkNpcButton;
};
