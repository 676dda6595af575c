#pragma once
#include "game/foundation/Engine.h"
#include "game/model/LobbyCharacterType.h"

struct LobbyFakePeopleData;

/// Keeps the town peopled with other players from the account's `LobbyFakePeople`. A first few are there at once; after
/// that one comes in each frame in which somebody is missing. When the list is used up it asks the server for more.
class LobbyCrowd : public Component {
public:
    /// Fetches the list. People come once it is there and the town stands.
    void Start();

    /// Somebody has left, and may come back later.
    void PeopleDestory(std::int64_t accountID);
    /// Somebody has been hidden, and won't.
    void PeopleHide();

    /// How many the graphics option allows.
    static int CalculateFakePeopleMaxCount();
    static LobbyCharacterType RandomPlayerLocation();

    int CurrentFakePeopleMaxCount = 0;

private:
    static const Type description;

    void whenCreated() override { CurrentFakePeopleMaxCount = CalculateFakePeopleMaxCount(); }
    void update() override;

    void AskForPeople();
    void SetFakePeople();
    void Place(const LobbyFakePeopleData& person);

    /// The accounts that mustn't come (again): those in the town, and the player's own.
    List<std::int64_t> fakePeoplelist;
    int fakePeopleAllCount = 0;
    /// The next entry of the list to look at.
    int fakePeopleListCount = 0;
    /// How many entries the next frame may take; 0 until the list has come.
    int m_batchSize = 0;
    /// The server isn't asked again before this; never, until `Start`.
    std::optional<double> m_nextRequestTime;
};
