#include "game/session/SavedLogin.h"

#include "engine/assets/Preferences.h"
#include "engine/device/SecretStore.h"

namespace {

constexpr std::string_view savedKindKey = "ID_Select_LoginType", savedNameKey = "ID_Select_Username",
                           savedPasswordKey = "ID_Select_Password", typedNameKey = "ID_Select_TypedName";

} // namespace

Credentials SavedLogin::Read() {
    Credentials login{static_cast<LoginKind>(Preferences::integer(savedKindKey, -1)), Preferences::text(savedNameKey)};
    if (login.kind != LoginKind::Account) return login;
    login.password = SecretStore::read(savedPasswordKey);
    return login.password.empty() ? Credentials() : login;
}

Result<> SavedLogin::Write(const Credentials& login) {
    // The sign-in services hand out a new secret for every login, so only an account's is worth keeping.
    Result<> kept;
    if (login.kind == LoginKind::Account) kept = SecretStore::write(savedPasswordKey, login.password);
    else SecretStore::remove(savedPasswordKey);
    Preferences::setInteger(savedKindKey, static_cast<int>(login.kind));
    Preferences::setText(savedNameKey, login.username);
    Preferences::save();
    return kept;
}

void SavedLogin::Forget() {
    Preferences::remove(savedKindKey);
    Preferences::remove(savedNameKey);
    Preferences::save();
    SecretStore::remove(savedPasswordKey);
}

std::string SavedLogin::TypedName() { return Preferences::text(typedNameKey); }

void SavedLogin::SetTypedName(std::string_view name) {
    Preferences::setText(typedNameKey, name);
    Preferences::save();
}

bool SavedLogin::IsTypedAccount() {
    return Preferences::integer(savedKindKey, -1) == static_cast<int>(LoginKind::Account) && !TypedName().empty() &&
           Preferences::text(savedNameKey) == TypedName();
}
