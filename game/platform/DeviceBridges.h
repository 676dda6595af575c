#pragma once
#include "game/foundation/CDaemonOf.h"

// The small services of a phone that the start-up uses.

/// Asks the player for the system's permissions.
class PermissionBridge : public CDaemonOf<PermissionBridge> {
public:
    /// Off Android, and once it was granted, the answer comes inside the call.
    void Request(const std::string& permission, Callback<void(bool granted)> onAnswered);

private:
    static const Type description;

    List<std::string> m_granted;
};

/// Keeps a phone's own bars off the screen, which come back whenever the app was away. A desktop's window stays as it
/// is.
class FullScreenBridge : public CDaemonOf<FullScreenBridge> {
private:
    static const Type description;

    void whenCreated() override { whenFocused(true); }
    void whenFocused(bool focused) override;
};

/// The assets that a store delivers apart from the app.
class ExpansionFiles {
public:
    /// True when the content is there, as in a build that ships all of it.
    static bool IsReady();
    /// Progress goes from 0 to 1. The error text is empty after a success.
    static void Download(Callback<void(float progress)> onProgress,
                         Callback<void(const std::string& error)> onFinished);
};

/// Shows a web page. Without an embedded view it opens in the browser, which the player closes.
class WebView {
public:
    static bool Show(const std::string& address);
    static void Hide() {}
};
