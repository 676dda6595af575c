#include "engine/device/SecretStore.h"

#include "engine/assets/Folders.h"
#include "engine/device/Desktop.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

namespace {

/// Long enough to type the store's own password.
constexpr float unlockSeconds = 60;

Dictionary<std::string, std::string> sessionSecrets;

const FrameHook forgetSecrets(FramePhase::shutdown, [] { sessionSecrets.clear(); });

// The secret goes through the tool's input: arguments can be read by every program on the machine.
Result<std::string> askSecretTool(List<std::string> command, std::string_view key, std::string_view secret = {}) {
    if (!Desktop::isUsed) return Failure{"the game runs without a desktop"};
    command.insert(0, "secret-tool");
    command.append(List<std::string>{"--", "folder", Folders::data, "key", std::string(key)});
    return Desktop::ask(command, secret, unlockSeconds);
}

} // namespace

std::string SecretStore::read(std::string_view key) {
    if (const std::string* known = sessionSecrets.find(key)) return *known;
    const Result<std::string> stored = askSecretTool({"lookup"}, key);
    // A player who has left the store locked isn't asked again at every look.
    return sessionSecrets[key] = stored ? *stored : "";
}

Result<> SecretStore::write(std::string_view key, std::string_view secret) {
    sessionSecrets[key] = secret;
    const Result<std::string> stored = askSecretTool({"store", concat("--label=Game login (", key, ")")}, key, secret);
    if (!stored) return Failure{stored.error()};
    return {};
}

// The tool also fails when there was nothing to remove, so only what can still be read is worth a word.
void SecretStore::remove(std::string_view key) {
    if (!askSecretTool({"clear"}, key) && askSecretTool({"lookup"}, key))
        logWarning("The secret store kept \"", key, "\".");
    sessionSecrets[key].clear();
}

} // namespace engine
