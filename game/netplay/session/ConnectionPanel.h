#pragma once
#include "game/foundation/Engine.h"

class NetworkController;
struct HostData;
namespace engine {
class Ping;
struct Peer;
} // namespace engine

/// The developer's panel for hosting, listing and joining games. It lies on the object of `NetworkController`, and is
/// drawn while that has `test` set.
class ConnectionPanel : public Component {
public:
    using TextHandler = Callback<void(const std::string&)>;

    /// Asks for a text, in place of any question that is open. `onOK` runs a frame after the answer.
    void Prompt(std::string title, std::string defaultText, TextHandler onOK);
    static std::string PingText(Ping& ping);

private:
    static const Type description;

    void whenCreated() override;
    void drawGui() override;

    void DrawSession();
    void DrawPlayer(const Peer& player);
    void DrawChoices();
    void DrawHost(const HostData& host, Ping& ping);
    void DrawPrompt();
    void DrawConnecting();
    void StartGame();
    void JoinTyped(const std::string& text);

    Ref<NetworkController> session;
    /// The players are listed.
    bool detail = false;
    std::string address = "127.0.0.1";
    /// Of the open question; without a handler there is none.
    std::string promptTitle, input;
    TextHandler onInput;
    /// A host of the list is being joined.
    bool showsConnecting = false;
};
