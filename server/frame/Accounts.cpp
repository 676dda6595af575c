#include "server/frame/Accounts.h"

#include "engine/core/Base64.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

namespace server {

namespace {

/// A plain digest does, for names, and for the secrets of `newSecret`.
std::string digestOf(std::string_view secret) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest);
    return toHexadecimal(digest);
}

std::string stretched(std::string_view password, std::string_view salt) {
    constexpr int rounds = 200'000;
    unsigned char key[SHA256_DIGEST_LENGTH];
    if (PKCS5_PBKDF2_HMAC(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                          salt.size(), rounds, EVP_sha256(), sizeof key, key) != 1)
        throw Fault("A password can't be stretched.");
    return toHexadecimal(key);
}

} // namespace

std::string newSecret() {
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw Fault("The system gives no random bytes.");
    return toHexadecimal(bytes);
}

std::int64_t Accounts::create() {
    const std::int64_t id = changePortal().add("lastId", 1);
    record(id);
    return id;
}

List<std::int64_t> Accounts::ids() const {
    List<std::int64_t> all;
    if (records().isMap())
        for (const std::string& id : records().map().keys()) all.add(Value(id).integer());
    return all;
}

Sheet Accounts::record(std::int64_t id) const { return changePortal().section("accounts").section(concat(id)); }

void Accounts::addCredential(std::int64_t id, std::string_view credential) {
    changePortal().section("credentials")[digestOf(credential)] = id;
}

std::int64_t Accounts::ownerOf(std::string_view credential) const {
    return portal()["credentials"][digestOf(credential)].toInteger().value_or(0);
}

void Accounts::removeCredential(std::string_view credential) {
    changePortal().section("credentials").erase(digestOf(credential));
}

void Accounts::setPassword(std::int64_t id, std::string_view password) {
    const std::string salt = newSecret();
    record(id)["salt"] = salt;
    record(id)["passwordKey"] = stretched(password, salt);
}

bool Accounts::hasPassword(std::int64_t id, std::string_view password) const {
    const Value& account = records()[concat(id)];
    return account["passwordKey"] == stretched(password, account["salt"].text());
}

std::string Accounts::beginSession(std::int64_t id) {
    const std::string token = newSecret();
    const Sheet sessions = changePortal().section("sessions");
    sessions.erase(record(id).text("session"));
    sessions[digestOf(token)] = id;
    record(id)["session"] = digestOf(token);
    changePortal()["lastLoggedIn"] = id;
    return token;
}

std::int64_t Accounts::holderOf(std::string_view token) const {
    return portal()["sessions"][digestOf(token)].toInteger().value_or(0);
}

void Accounts::endAllSessions() { changePortal().erase("sessions"); }

const Value& Accounts::portal() const { return store.read("portal"); }

Sheet Accounts::changePortal() const { return store.open("portal"); }

} // namespace server
