#include "game/netplay/older/PvpController.h"

#include "engine/display/Display.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/netplay/NetworkRemoteCharacter.h"
#include "game/netplay/session/NetworkController.h"

DESCRIBE(PvpController, StartGame, ("private"), remoteMessageHandler, onServerInitialized, onStartGame, view,
         usualFrameRate)

void PvpController::Assert(bool condition, std::string_view message, std::source_location caller) {
    if (!condition) logError(caller.function_name(), '@', split(caller.file_name(), "/").back(), ", ", message);
}

void PvpController::whenCreated() {
    constexpr int olderSessionViewId = 2;
    Assert(!instance, "There has been a PvpController instance");
    usualFrameRate = instance ? instance->usualFrameRate : Display::targetFrameRate;
    Display::targetFrameRate = INT_MAX;
    if (!instance) {
        CharMaker::onNPCCreated += NetworkRemoteCharacter::CreateLocalNpc;
        CharMaker::onNpcReset += NetworkRemoteCharacter::ResetLocalNpc;
    }
    instance = this;

    (view = object().getOrAdd<NetworkView>())->share(olderSessionViewId);
    view->answer("RemoteMessage", Caller::anybody, this, &PvpController::RemoteMessage);
    PeerNetwork::allowSpawning(NetworkRemoteCharacter::Template);
    PeerNetwork::hostingBegan += {this, [this] { onServerInitialized(); }};
    PeerNetwork::hostLost += {this, &PvpController::OnDisconnectedFromServer};
}

// One that has been replaced leaves everything to its successor.
void PvpController::whenDestroyed() {
    if (instance.bound() != this) return;
    instance = nullptr;
    Display::targetFrameRate = usualFrameRate;
    CharMaker::onNPCCreated -= NetworkRemoteCharacter::CreateLocalNpc;
    CharMaker::onNpcReset -= NetworkRemoteCharacter::ResetLocalNpc;
    for (const auto& mirror : List(NetworkRemoteCharacter::running())) mirror->object().destroy();
}

void PvpController::OnDisconnectedFromServer(const std::string&) {
    if (const auto session = NetworkController::Instance(); session && session->test)
        logInfo("Reload scene after disconnected from server");
}

void PvpController::StartGame(int) { onStartGame(); }

void PvpController::SendRemoteMessage(const std::string& json, PeerId receiver) {
    if (debug) logInfo("SendRemoteMessage: ", json);
    view->call("RemoteMessage", receiver, json);
}

void PvpController::SendRemoteMessage(const std::string& json, CallMode mode) {
    if (debug) logInfo("SendRemoteMessage: ", json);
    view->call("RemoteMessage", mode, json);
}

void PvpController::RemoteMessage(const std::string& json, PeerId sender) {
    if (debug) logInfo("RemoteMessage: ", json);
    remoteMessageHandler(json, sender);
}
