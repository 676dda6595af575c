#pragma once
#include "game/foundation/Engine.h"

class RemoteNotification;

/// The first scene: shows the logo while the built-in tables and texts load, asks a new player's consents, and goes on
/// to the login. An account switch loads it again, and then it has nothing to show.
class InitScreen : public Component {
public:
    /// A tap does it.
    void SkipLogo() { m_logoSkipped = true; }

    Ref<SceneObject> Logo;
    Ref<RemoteNotification> Push;
    float logoSeconds = 1;
    /// Played after the logo; empty for none.
    std::string logoMovie;

private:
    static const Type description;

    void whenStarted() override { run(Start()); }

    Routine Start();
    Routine ShowLogos();
    /// Ends the game when the player declines.
    Routine AskConsent();
    Routine AskAboutNotifications();

    bool m_logoSkipped = false;
};
