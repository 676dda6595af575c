#pragma once
#include "engine/net/peers/NetworkView.h"
#include "game/foundation/Engine.h"

class Hero;

/// One side of a battle on two devices: whom `NetworkController` hands the session's calls to. Each side overrides what
/// the other can tell it.
class NetworkMain {
public:
    // On a guest
    virtual void StartLoadGame(int /*levelID*/, const std::string& /*dungeonID*/, const std::string& /*roomID*/,
                               const std::string& /*exitID*/) {}
    virtual void StartFighting() {}
    virtual void EndFighting(bool /*hostHasWon*/) {}

    // On the host
    /// Each text is a hero as JSON, or empty.
    virtual void GetOtherTeamMessage(const List<std::string>& /*players*/, PeerId /*sender*/) {}
    virtual void OnOtherDungeonCreated(PeerId /*sender*/) {}

    virtual void RemoteMessage(const std::string& /*json*/, PeerId /*sender*/) {}

    /// What the mirrors lie under.
    Ref<SceneObject> NetworkCharacterCollector();
    /// A hero for a team message, with what its owner's account gives it.
    static std::string WriteHero(const Hero& hero);
    /// Nothing for a text that describes none.
    static Ref<Hero> ReadHero(std::string_view json);

    int LevelID = 0;
    std::string DungeonID, RoomID, ExitID;
    /// The host's opening is over, and the guest has its camera back.
    bool WaitServerPlayBeforeFighting = false;

protected:
    ~NetworkMain() = default;

private:
    Ref<SceneObject> collector;
};
