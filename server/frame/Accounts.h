#pragma once
#include "server/frame/Store.h"

namespace server {

/// 128 random bits as text: a token, a password or a code.
std::string newSecret();

/// The portal's accounts, numbered from 1, and their sessions. 0 is nobody. Of secrets only digests are kept.
class Accounts {
public:
    explicit Accounts(Store& store) : store(store) {}

    std::int64_t create();
    bool exists(std::int64_t id) const { return records()[concat(id)].isMap(); }
    List<std::int64_t> ids() const;
    /// What the portal notes about an account.
    Sheet record(std::int64_t id) const;

    /// A credential is any text that proves who someone is. An account can have several.
    void addCredential(std::int64_t id, std::string_view credential);
    std::int64_t ownerOf(std::string_view credential) const;
    void removeCredential(std::string_view credential);

    /// For a password that a player has chosen, which may be weak: it is kept salted and stretched.
    void setPassword(std::int64_t id, std::string_view password);
    bool hasPassword(std::int64_t id, std::string_view password) const;

    /// Answers the session's token. The account's earlier session ends.
    std::string beginSession(std::int64_t id);
    std::int64_t holderOf(std::string_view token) const;
    void endAllSessions();
    std::int64_t lastLoggedIn() const { return portal()["lastLoggedIn"].toInteger().value_or(0); }

private:
    const Value& portal() const;
    const Value& records() const { return portal()["accounts"]; }
    Sheet changePortal() const;

    Store& store;
};

} // namespace server
