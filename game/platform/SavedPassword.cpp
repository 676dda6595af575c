#include "game/platform/SavedPassword.h"

#include "engine/widgets/Translations.h"
#include "game/ui/framework/CUIManager.h"

void SavedPassword::Save(std::string_view key, std::string_view password) {
    if (password.empty()) return SecretStore::remove(key);
    const Result<> saved = SecretStore::write(key, password);
    if (saved) return;
    logInfo("The password isn't saved: ", saved.error());
    CUIManager::Instance()->ShowAlertMessage(Translations::text("LS5001"));
}
