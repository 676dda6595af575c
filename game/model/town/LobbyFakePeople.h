#pragma once
#include "game/foundation/Completion.h"

class CJsonValue;

/// Another player, who walks the town without being online.
struct LobbyFakePeopleData {
    std::int64_t AccountID = 0;
    int Level = 0;
    int Vip = 0;
    int HeroID = 0; ///< the body; with 0 nobody is shown
    int WingID = 0;
    std::string Name;
};

/// Those whom the town can be filled with. The account keeps them, so that they outlast a visit to the lobby.
class LobbyFakePeople : public Record {
public:
    /// In the background. Adds those whom the server names, makes people up while there are too few, and shuffles.
    void LoadData(const Completion& callback);
    /// Passes over an account that is listed already.
    void AddList(const LobbyFakePeopleData& person);
    /// A short list keeps its order.
    void Randomlist();

    List<LobbyFakePeopleData> fakepeoplelist;

private:
    void Read(const CJsonValue& reply);
    void MakePeopleUp();
};
