#pragma once
#include "game/netplay/NetworkMain.h"

class NetworkController;
class PCController;
class ZephMainController;
namespace engine {
class Camera;
}

/// Makes an ordinary battle of the lanes the host's side of one on two devices. It lies on the battle's object, and the
/// session ends with it.
///
/// The host decides everything: waves, blows, deaths and the result. The guests' heroes are its opponents, as copies
/// that go where their owners steer them. While this exists, all that the battle makes gets a mirror.
///
///     host                                  guest
///     which level, which room        ->
///                                    <-     its team; then each hero's mirror; then "my dungeon stands"
///     "start"; makes its own side    ->
///     its camera, for the opening    ->
///     releases the camera            ->     the fight begins
class NetworkServerMain : public Component, public NetworkMain {
public:
    /// A guest that hasn't got ready by then is sent away.
    static constexpr float patienceSeconds = 45;

    /// Nothing in an ordinary battle.
    static Ref<NetworkServerMain> Instance() { return instance; }

    // The guests' teams

    /// Every guest has told its team, and each of those heroes has its copy.
    bool AllOtherMemberCreated() const;
    /// Appends the heroes of all guests.
    void GetPlayerHero(List<Ref<Hero>>& heroes) const;
    List<Ref<SceneObject>> GetOtherPlayerTeam() const;
    /// The first such hero of that guest; nothing once all of its team have their copies.
    Ref<Hero> FindHeroData(PeerId guest, std::string_view modelName, int poseID, int wingID) const;
    void AddTeamMember(PeerId guest, const Ref<SceneObject>& copy);

    // The opening

    void TakeControlOfOtherCamera(const Ref<Camera>& camera);
    void ReleaseOtherCamera();

    void GetOtherTeamMessage(const List<std::string>& players, PeerId sender) override;
    void OnOtherDungeonCreated(PeerId sender) override;
    void RemoteMessage(const std::string& json, PeerId sender) override;

    /// Takes the copy of a guest's hero into the battle.
    Callback<void(const Ref<PCController>&)> SyncEnemyPlayer;

private:
    static const Type description;

    struct Guest {
        bool HasTeam() const { return heroes && copies.size() == heroes->size(); }
        bool IsReady() const { return HasTeam() && isDungeonCreated; }

        /// Nothing until it has told them.
        std::optional<List<Ref<Hero>>> heroes;
        List<Ref<SceneObject>> copies;
        bool isDungeonCreated = false;
    };

    void whenCreated() override;
    void whenDestroyed() override;
    void update() override;

    void DropMissingGuests();
    void StartFightingWhenAllAreReady();
    void WriteClockAndScore(PacketWriter& record) const;

    static inline Ref<NetworkServerMain> instance;
    Ref<ZephMainController> m_Ctrl;
    Ref<NetworkController> netCtrl;
    Dictionary<int, Guest> otherPlayers;
    /// On the real clock.
    double deadline = 0;
    Ref<SceneObject> m_cameraRemote;
    bool hasToldResult = false;
};
