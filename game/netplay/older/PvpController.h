#pragma once
#include "engine/net/peers/NetworkView.h"
#include "game/foundation/Engine.h"

#include <source_location>

/// An older and smaller session than `NetworkController`'s, for a scene that carries it; none of the game's does. It
/// mirrors the host's monsters and passes texts between the devices.
class PvpController : public Component {
public:
    static inline bool debug = false;

    /// The one that was made last.
    static Ref<PvpController> Instance() { return instance; }
    /// Logs the message with the caller's place, unless the condition holds.
    static void Assert(bool condition, std::string_view message,
                       std::source_location caller = std::source_location::current());

    void StartGame(int levelId);
    void SendRemoteMessage(const std::string& json, PeerId receiver);
    void SendRemoteMessage(const std::string& json, CallMode mode);

    Event<void(const std::string& json, PeerId sender)> remoteMessageHandler;
    Event<void()> onServerInitialized, onStartGame;

private:
    static const Type description;

    void whenCreated() override;
    void whenDestroyed() override;

    void RemoteMessage(const std::string& json, PeerId sender);
    void OnDisconnectedFromServer(const std::string& reason);

    static inline Ref<PvpController> instance;
    Ref<NetworkView> view;
    int usualFrameRate = 0;
};
