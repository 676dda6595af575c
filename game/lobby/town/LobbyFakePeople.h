#pragma once
#include "game/foundation/Engine.h"

/// Another player, who walks the town without being online.
struct LobbyFakePeopleData {
    int AccountID = 0;
    int Level = 0;
    int Vip = 0;
    int HeroID = 0; ///< the body; with 0 nobody is shown
    int WingID = 0;
    std::string Name;
};

/// Those whom the town can be filled with. The account keeps them, so that they outlast a visit to the lobby.
class LobbyFakePeople : public Record {
public:
    List<LobbyFakePeopleData> fakepeoplelist;
};
